export type UserType = 'individual' | 'organization';

/** As whom somebody applies for access. */
export const USER_TYPES: readonly {type: UserType; label: string}[] = [
  {type: 'individual', label: '个人'},
  {type: 'organization', label: '组织'},
];

/** A type that nobody here knows stays as it is. */
export const getUserTypeLabel = (type: string | undefined): string | undefined =>
  USER_TYPES.find(known => known.type === type)?.label ?? type;
