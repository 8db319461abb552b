/** Where the pictures and files of the inbox's messages lie. */
export const INBOX_FILES = 'http://localhost:5002/inbox-files';

const BODIES = {
  ball: `<rect x="60" y="225" width="360" height="90" rx="10" fill="#aab6bf"/><circle cx="240" cy="270" r="82" fill="#c9d2d8"/>
    <rect x="226" y="140" width="28" height="60" fill="#8795a1"/><rect x="210" y="120" width="200" height="28" rx="14" fill="#d9480f"/>`,
  butterfly: `<circle cx="240" cy="290" r="120" fill="#2f6690"/><circle cx="240" cy="290" r="88" fill="#1b2530"/>
    <ellipse cx="240" cy="290" rx="46" ry="84" fill="#c9d2d8"/><rect x="222" y="100" width="36" height="80" fill="#2f6690"/>
    <rect x="200" y="80" width="200" height="26" rx="13" fill="#1b2530"/>`,
  gate: `<rect x="80" y="290" width="320" height="90" fill="#2f6690"/><path d="M195 190h90l25 110H170z" fill="#3d7cad"/>
    <rect x="64" y="260" width="28" height="150" rx="6" fill="#1d4363"/><rect x="388" y="260" width="28" height="150" rx="6" fill="#1d4363"/>
    <rect x="230" y="100" width="20" height="94" fill="#aab6bf"/><rect x="150" y="80" width="180" height="26" rx="13" fill="#b3392f"/>`,
};

type Valve = keyof typeof BODIES;

export const valvePicture = (kind: string): string | undefined =>
  Object.hasOwn(BODIES, kind)
    ? `<svg xmlns="http://www.w3.org/2000/svg" width="480" height="480" viewBox="0 0 480 480">
  <rect width="480" height="480" fill="#eef2f5"/><ellipse cx="240" cy="424" rx="170" ry="14" fill="#dbe2e7"/>${BODIES[kind as Valve]}</svg>`
    : undefined;

export const goods = (kind: Valve, title: string) => ({
  title,
  picture: `${INBOX_FILES}/${kind}.svg`,
  address: `https://hengyuan-valve.example/products/${kind}`,
});

export const DATA_SHEET = `# Hengyuan Valve: data sheet

| Size | Pressure | Body | Seat |
|---|---|---|---|
| DN50 to DN300 | PN16 | Ductile iron | EPDM |
| DN350 to DN600 | PN10 | Ductile iron | NBR |

Every valve is tested to EN 12266-1 before it is packed.`;
