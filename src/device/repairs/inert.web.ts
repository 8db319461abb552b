/** Keeps the keyboard, the page's search and a selection out of a view. The toolkit has no property for it. */
export const inert: object = {
  ref(element: HTMLElement | null) {
    if (!element) return;
    element.inert = true;
    element.style.visibility = 'hidden';
  },
};
