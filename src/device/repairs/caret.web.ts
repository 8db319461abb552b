/** A browser gives the caret the colour of the text, so a field with unseen text would have none. */
export const caretOf = (caretColor: string): object => ({caretColor});
