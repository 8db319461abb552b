import {aFlag, aNumber, asItCame, aText, each, orElse, recordOf} from '../readers';
import type {UserInfo} from './types';

export const readUserInfo = recordOf<UserInfo>({
  id: orElse(aNumber, 0),
  ...each(orElse(aText, ''), 'user_id', 'nickname', 'username', 'email', 'phone', 'avatar', 'created_at'),
  first_accessed: orElse(aFlag, false),
  org_id: aNumber,
  ...each(aText, 'org_name', 'user_role'),
  ...each(asItCame, 'org_role', 'org_status'),
});
