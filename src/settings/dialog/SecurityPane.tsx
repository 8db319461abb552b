import {ScrollView, StyleSheet} from 'react-native';
import {maskEmail, maskPhone} from '../security/masks';
import {useSecurityDialogs} from '../security/useSecurityDialogs';
import type {WechatBinding} from '../security/useWechatBinding';
import {SettingsCard, SettingsRow} from '../SettingsCard';
import {PaneTitle} from './PaneTitle';

function wechatLabel({phase, identity}: WechatBinding): string | undefined {
  if (phase === 'read') return identity ? identity.name : '未绑定';
  return phase === 'failed' ? '加载失败，点击重试' : '加载中...';
}

export function SecurityPane({wechat}: {wechat: WechatBinding}) {
  const {user, dialog, contactRow, handleOpenDeleteDialog} = useSecurityDialogs('dialog');
  return (
    <ScrollView contentContainerStyle={styles.pane}>
      <PaneTitle>账号与安全</PaneTitle>
      <SettingsCard isOutlined>
        <SettingsRow label="手机号码" value={maskPhone(user?.phone)} {...contactRow('phone')} />
        <SettingsRow label="邮箱地址" value={maskEmail(user?.email)} {...contactRow('email')} />
        <SettingsRow
          label="微信"
          value={wechatLabel(wechat)}
          isWaiting={wechat.isBinding}
          onPress={wechat.handleWechatBind}
        />
      </SettingsCard>
      <SettingsCard isOutlined>
        <SettingsRow label="账号注销" isDestructive onPress={handleOpenDeleteDialog} />
      </SettingsCard>
      {dialog}
    </ScrollView>
  );
}

const styles = StyleSheet.create({pane: {padding: 32, gap: 24}});
