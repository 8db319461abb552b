/** What makes an input take the number or the address of the form. */
export const PHONE_FIELD = {
  field: 'phone',
  type: 'phone',
  placeholder: '请输入手机号',
  keyboardType: 'number-pad',
  autoComplete: 'tel-national',
  textContentType: 'telephoneNumber',
} as const;

export const EMAIL_FIELD = {
  field: 'email',
  type: 'normal',
  placeholder: '请输入邮箱地址',
  keyboardType: 'email-address',
  autoComplete: 'email',
  textContentType: 'emailAddress',
} as const;
