/** Line breaks written as HTML tags become blanks. */
export const normalizeMarkdownContent = (content: string | undefined) =>
  // A growing text comes here with every piece, and looking for one character is many times quicker.
  content?.includes('<') ? content.replace(/<br\s*\/?>/gi, ' ') : (content ?? '');
