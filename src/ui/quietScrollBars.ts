/** For a page of its own inside the app: its scroll bars look like those around it. */
export const QUIET_SCROLL_BARS = `
:where(*) {scrollbar-width: thin; scrollbar-color: rgb(15 17 21 / 20%) transparent}`;
