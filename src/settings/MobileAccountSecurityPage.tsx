import type {MobileNavigation} from '@/navigation/navigate';
import {maskEmail, maskPhone} from './security/masks';
import {useSecurityDialogs} from './security/useSecurityDialogs';
import {SettingsCard, SettingsRow} from './SettingsCard';
import {SettingsColumn, SettingsPage, useBackToMenu} from './SettingsPage';

/** The phone number and address that the account is bound to, and its deletion. */
export function MobileAccountSecurityPage({navigation}: {navigation?: MobileNavigation}) {
  const {user, dialog, contactRow, handleOpenDeleteDialog} = useSecurityDialogs('page');
  const phone = user?.phone ? maskPhone(user.phone) : '去绑定';
  const email = user?.email ? maskEmail(user.email) : '去绑定';
  return (
    <SettingsPage title="账号与安全" onBack={useBackToMenu(navigation)}>
      <SettingsColumn>
        <SettingsCard>
          <SettingsRow label="手机号" value={phone} {...contactRow('phone')} />
          <SettingsRow label="邮箱" value={email} {...contactRow('email')} />
        </SettingsCard>
        <SettingsCard>
          <SettingsRow label="注销账号" isDestructive onPress={handleOpenDeleteDialog} />
        </SettingsCard>
      </SettingsColumn>
      {dialog}
    </SettingsPage>
  );
}
