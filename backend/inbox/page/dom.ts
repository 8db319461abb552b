export function element<Made extends HTMLElement = HTMLElement>(html: string): Made {
  const template = document.createElement('template');
  template.innerHTML = html;
  return template.content.firstElementChild as Made;
}

/** Leaves alone what is already in place: an element that is moved forgets its scroll position. */
export function setChildren(parent: Element, ...children: (Element | false | undefined)[]): void {
  const wanted = children.filter(child => !!child);
  for (const child of Array.from(parent.children)) if (!wanted.includes(child)) child.remove();
  wanted.forEach((child, at) => {
    if (parent.children[at] !== child) parent.insertBefore(child, parent.children[at] ?? null);
  });
}

export function setAttributes(target: Element, values: Record<string, string | number | null | undefined>) {
  for (const [name, value] of Object.entries(values)) {
    if (value === undefined || value === null) target.removeAttribute(name);
    else target.setAttribute(name, String(value));
  }
}

export const clockTime = (time: number) => new Date(time).toTimeString().slice(0, 5);
