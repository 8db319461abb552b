import {useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {frostedGlass} from '@/device/views/frostedGlass';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {Backdrop} from '@/ui/layers/Backdrop';
import {ModalLayer} from '@/ui/layers/ModalLayer';
import {ScreenBoundary} from '@/ui/ScreenBoundary';
import {useIsCompact} from '@/ui/useIsCompact';
import {useOpenReleases} from './about/ReleaseList';
import {AboutPane} from './dialog/AboutPane';
import {ProfilePane} from './dialog/ProfilePane';
import {SecurityPane} from './dialog/SecurityPane';
import {SettingsTabs, type SettingsTab} from './dialog/SettingsTabs';
import {useProfileForm} from './dialog/useProfileForm';
import {useWechatBinding} from './security/useWechatBinding';

interface ProfileSettingsModalProps {
  open: boolean;
  onOpenChange: (open: boolean) => void;
  firstTab?: SettingsTab;
}

/** The settings of a wide window. It stays mounted while closed, and so holds what its panes should remember. */
export function ProfileSettingsModal({open, onOpenChange, firstTab = 'profile'}: ProfileSettingsModalProps) {
  const {Colors} = useThemeContext();
  const isCompact = useIsCompact();
  const [tab, setTab] = useState(firstTab);
  const form = useProfileForm(open && tab === 'profile', () => onOpenChange(false));
  const wechat = useWechatBinding(open && tab === 'security');
  const openReleases = useOpenReleases();

  return (
    <ModalLayer visible={open} animationType="fade" label="设置" onRequestClose={form.close}>
      <View style={[styles.stage, {backgroundColor: Colors.BG_MODAL}]}>
        <Backdrop testID="modal-backdrop" onPress={form.close} />
        <View
          style={[styles.card, {backgroundColor: Colors.BG_1, flexDirection: isCompact ? 'column' : 'row'}]}
        >
          <SettingsTabs selected={tab} onSelect={setTab} isRow={isCompact} />
          <View role="tabpanel" style={styles.pane}>
            <ScreenBoundary subject={tab}>
              {tab === 'profile' && <ProfilePane form={form} />}
              {tab === 'security' && <SecurityPane wechat={wechat} />}
              {tab === 'about' && <AboutPane openReleases={openReleases} />}
            </ScreenBoundary>
          </View>
        </View>
      </View>
    </ModalLayer>
  );
}

const styles = StyleSheet.create({
  stage: {flex: 1, alignItems: 'center', justifyContent: 'center', ...frostedGlass(8)},
  card: {
    width: 800,
    height: 607,
    maxWidth: '90%',
    maxHeight: '90%',
    borderRadius: 16,
    overflow: 'hidden',
    boxShadow: '0 16px 48px rgba(15, 17, 21, 0.16)',
  },
  pane: {flex: 1, minWidth: 0, minHeight: 0},
});
