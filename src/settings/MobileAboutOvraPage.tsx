import {useState} from 'react';
import {Image, StyleSheet, Text, View} from 'react-native';
import {useStore} from 'zustand';
import {useShellUpdate} from '@/core/desktopUpdate/DesktopUpdateProvider';
import {getEnvVar} from '@/core/env';
import {getLocalImageSource} from '@/core/images';
import {isPureWeb} from '@/core/platform';
import {showToast} from '@/core/toast';
import {openAddress} from '@/device/browsing/openAddress';
import {MOBILE_ROUTES} from '@/navigation/mobileRoutes';
import type {MobileNavigation} from '@/navigation/navigate';
import {MobilePrivacyPage, MobileTermsPage} from '@/pages/legalPages';
import {useWorkspaceStore} from '@/state/workspace/NavigationProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {installedVersion} from './about/installedVersion';
import {offerUpdate, updateProgress} from './about/selfUpdate';
import {MobileFeatureIntroPage} from './MobileFeatureIntroPage';
import {ReleaseDot} from './ReleaseDot';
import {SettingsCard, SettingsRow} from './SettingsCard';
import {SettingsColumn, SettingsPage, useBackToMenu} from './SettingsPage';

const {FEATURE_INTRO, TERMS, PRIVACY} = MOBILE_ROUTES.PROFILE;
const PAGES_BEHIND = {
  [FEATURE_INTRO]: MobileFeatureIntroPage,
  [TERMS]: MobileTermsPage,
  [PRIVACY]: MobilePrivacyPage,
};

/** The installed version, the way to a newer one, and the service's terms. */
export function MobileAboutOvraPage({navigation}: {navigation?: MobileNavigation}) {
  const {Colors} = useThemeContext();
  const workspace = useWorkspaceStore();
  const shellUpdate = useShellUpdate();
  const goBack = useBackToMenu(navigation);

  // Without a stack of screens they show in this page's place: no path would lead there and back.
  const [shown, setShown] = useState<keyof typeof PAGES_BEHIND>();
  const open = (page: keyof typeof PAGES_BEHIND) => (navigation ? navigation.navigate(page) : setShown(page));
  if (shown) {
    const Page = PAGES_BEHIND[shown];
    return <Page onBack={() => setShown(undefined)} />;
  }

  async function handleUpdatePress() {
    if (shellUpdate) return shellUpdate.startUpdate();
    if (workspace.getState().versionsPhase !== 'read') await workspace.getState().refreshVersions();
    const {versionsPhase, versionList} = workspace.getState();
    if (versionsPhase === 'read') offerUpdate(versionList[0]?.version);
    else showToast('版本信息加载失败，请稍后重试', 'error');
  }

  return (
    <SettingsPage title="关于Tessaly" onBack={goBack}>
      <SettingsColumn>
        <View style={styles.brand}>
          <Image
            source={getLocalImageSource('tessaly/tessaly_220_2x.png')}
            aria-label="Tessaly"
            style={styles.logo}
          />
          <Text style={[styles.name, {color: Colors.TEXT_1}]}>Tessaly</Text>
          <Text style={[styles.version, {color: Colors.TEXT_2}]}>{`Version ${installedVersion()}`}</Text>
        </View>
        <SettingsCard>
          <SettingsRow label="功能介绍" onPress={() => open(FEATURE_INTRO)} />
          {/* A web page is never behind: there is nothing to install. */}
          {!isPureWeb() && (
            <SettingsRow label="版本更新" mark={<UpdateMark />} onPress={() => void handleUpdatePress()} />
          )}
          <SettingsRow label="服务条款" onPress={() => open(TERMS)} />
          <SettingsRow label="隐私政策" onPress={() => open(PRIVACY)} />
        </SettingsCard>
        <Footer />
      </SettingsColumn>
    </SettingsPage>
  );
}

function UpdateMark() {
  const {Colors} = useThemeContext();
  const percent = useStore(updateProgress, update => update.percent);
  if (percent === undefined) return <ReleaseDot />;
  return <Text style={[styles.percent, {color: Colors.BRAND_1}]}>{`${percent}%`}</Text>;
}

async function openFiling() {
  if (!(await openAddress(getEnvVar('SITE_FILING_URL', ''))))
    console.warn('[About] The filing could not be opened');
}

function Footer() {
  const {Colors} = useThemeContext();
  const small = [styles.small, {color: Colors.TEXT_2}];
  return (
    <View style={styles.footer}>
      <GeneralPressable role="link" hoverType="opacity" hitSlop={8} onPress={() => void openFiling()}>
        <Text style={small}>{getEnvVar('SITE_FILING_TEXT', '')}</Text>
      </GeneralPressable>
      <Text style={small}>{getEnvVar('OPERATOR_NAMES', '')}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  brand: {alignItems: 'center', paddingTop: 24, paddingBottom: 16, gap: 4},
  logo: {width: 120, height: 120},
  name: {fontSize: 22, lineHeight: 30, fontWeight: 'bold'},
  version: {fontSize: 14, lineHeight: 20},
  percent: {fontSize: 14, lineHeight: 20, fontWeight: '600', fontVariant: ['tabular-nums']},
  footer: {flexGrow: 1, alignItems: 'center', justifyContent: 'flex-end', gap: 2},
  small: {fontSize: 12, lineHeight: 18, textAlign: 'center'},
});
