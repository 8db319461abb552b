/** For a page of its own inside the app: its letters and scroll bars are those around it. */
export const PAGE_LOOK = `
:where(*) {scrollbar-width: thin; scrollbar-color: rgb(15 17 21 / 20%) transparent}
:where(body) {font-family: -apple-system, BlinkMacSystemFont, "Segoe UI", Roboto, Helvetica, Arial, sans-serif}`;
