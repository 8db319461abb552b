export const MAIL_BLUE = '#3b82f6';
export const MAIL_BLUE_TINT = '#eff6ff';
export const MAIL_RED = '#ef4444';
export const MAIL_GREY = '#6b7280';
