/** Attributes are set in the given order; one without a value is left out. */
export function element(
  attributes: Record<string, string | number | null | undefined>,
  html = '',
  tag = 'div',
): HTMLElement {
  const made = document.createElement(tag);
  setAttributes(made, attributes);
  made.innerHTML = html;
  return made;
}

export function setAttributes(
  target: HTMLElement,
  attributes: Record<string, string | number | null | undefined>,
) {
  for (const [name, value] of Object.entries(attributes)) {
    if (value === undefined || value === null) target.removeAttribute(name);
    else if (target.getAttribute(name) !== String(value)) target.setAttribute(name, String(value));
  }
}

export const clockTime = (time?: number) =>
  time === undefined ? '' : new Date(time).toTimeString().slice(0, 5);
