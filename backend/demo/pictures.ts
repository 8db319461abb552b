/** A gate valve that drips at its middle flange, as a customer would send it. */
export const LEAKING_VALVE = `<svg xmlns="http://www.w3.org/2000/svg" width="960" height="720" viewBox="0 0 960 720">
  <defs>
    <linearGradient id="wall" x1="0" y1="0" x2="0" y2="1"><stop stop-color="#c9d2d8"/><stop offset="1" stop-color="#98a5ae"/></linearGradient>
    <linearGradient id="steel" x1="0" y1="0" x2="0" y2="1"><stop stop-color="#5b8fb9"/><stop offset=".45" stop-color="#2f6690"/><stop offset="1" stop-color="#1d4363"/></linearGradient>
  </defs>
  <rect width="960" height="720" fill="url(#wall)"/>
  <rect y="600" width="960" height="120" fill="#7c8890"/>
  <g fill="url(#steel)">
    <rect y="400" width="960" height="110"/>
    <rect x="300" y="360" width="36" height="190" rx="6"/><rect x="624" y="360" width="36" height="190" rx="6"/>
    <path d="M336 400h288v110q-60 50-144 50t-144-50z"/>
    <path d="M410 250h140l20 130H390z"/><rect x="370" y="368" width="220" height="30" rx="5"/>
  </g>
  <rect x="466" y="120" width="28" height="140" fill="#b7c2ca"/>
  <rect x="350" y="96" width="260" height="34" rx="17" fill="#b3392f"/>
  <g fill="#dfe7ec"><circle cx="390" cy="383" r="9"/><circle cx="450" cy="383" r="9"/><circle cx="510" cy="383" r="9"/><circle cx="570" cy="383" r="9"/></g>
  <g fill="#8fd3f4" opacity=".9"><path d="M586 396q26 60 0 84t-10-84"/><path d="M596 540q14 26 0 38t-14-12z"/><ellipse cx="590" cy="640" rx="120" ry="18"/></g>
  <circle cx="586" cy="430" r="86" fill="none" stroke="#e03131" stroke-width="8"/>
</svg>`;
