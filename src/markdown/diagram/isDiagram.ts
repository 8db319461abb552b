/** Whether a block of code is one, by its language. */
export const isDiagram = (language: string | null | undefined): boolean =>
  language?.toLowerCase() === 'mermaid';
