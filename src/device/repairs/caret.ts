/** The style that colours a field's caret. A phone draws it in the system's colour whatever the text's is. */
export const caretOf = (_color: string): object => ({});
