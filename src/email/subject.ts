export const subjectOf = ({subject}: {subject: string}): string => subject || '(无主题)';
