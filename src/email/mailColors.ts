import {colors} from '@/ui/designTokens';

export const MAIL_BLUE = colors.semantic.info[500];
export const MAIL_BLUE_TINT = colors.semantic.info[50];
export const MAIL_RED = colors.semantic.error[500];
export const MAIL_GREY = '#6b7280';
