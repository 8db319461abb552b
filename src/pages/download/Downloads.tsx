import type {PropsWithChildren} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {getEnvVar} from '@/core/env';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {QrPicture} from '@/ui/pictures/QrPicture';
import {palette} from '@/ui/tokens';
import {openExternalUrl, PALETTE, SITE} from './site';

/** For a phone. `onPress` takes the place of opening the address. */
export function MobileDownloads({onPress = openExternalUrl}: {onPress?: (address?: string) => void}) {
  return (
    <View style={styles.buttons}>
      <DownloadButton
        text="下载 Android 客户端"
        onPress={() => onPress(getEnvVar('ANDROID_APP_DOWNLOAD_URL'))}
      />
      <DownloadButton text="前往 iOS App Store" onPress={() => onPress(SITE.appStore)} />
    </View>
  );
}

/** For a computer: its own installers, and codes that bring a phone to this page. */
export function DesktopDownloads({pageUrl}: {pageUrl: string}) {
  const addresses = {
    windows: getEnvVar('DESKTOP_WINDOWS_DOWNLOAD_URL'),
    mac_apple: getEnvVar('DESKTOP_MAC_APPLE_DOWNLOAD_URL'),
    mac_intel: getEnvVar('DESKTOP_MAC_INTEL_DOWNLOAD_URL'),
  };
  return (
    <View style={styles.grid}>
      <Installers name="Windows" installers={[['下载 Windows 客户端', addresses.windows]]} />
      <Installers
        name="Mac"
        installers={[
          ['下载 Mac（Apple 芯片）', addresses.mac_apple],
          ['下载 Mac（Intel 芯片）', addresses.mac_intel],
        ]}
      />
      {['Android', 'iOS'].map(name => (
        <Block key={name} name={name}>
          <QrPicture text={pageUrl} size={160} label={`${name} 下载二维码`} />
        </Block>
      ))}
    </View>
  );
}

function Installers({name, installers}: {name: string; installers: [text: string, address?: string][]}) {
  const offered = installers.filter(([, address]) => address);
  return (
    <Block name={name}>
      {offered.map(([text, address]) => (
        <DownloadButton key={text} text={text} onPress={() => openExternalUrl(address)} />
      ))}
      {offered.length === 0 && <Text style={styles.hint}>{`${name} 下载链接尚未配置`}</Text>}
    </Block>
  );
}

function Block({name, children}: PropsWithChildren<{name: string}>) {
  return (
    <View style={styles.block}>
      <Text role="heading" aria-level={2} style={styles.name}>
        {name}
      </Text>
      <View style={styles.offers}>{children}</View>
    </View>
  );
}

function DownloadButton({text, onPress}: {text: string; onPress: () => void}) {
  return (
    <GeneralPressable hoverType="opacity" onPress={onPress} style={styles.button}>
      <Text style={styles.buttonText}>{text}</Text>
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  buttons: {alignSelf: 'stretch', gap: 14},
  grid: {
    alignSelf: 'stretch',
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    gap: 16,
  },
  block: {
    width: '48%',
    minWidth: 260,
    flexGrow: 1,
    alignItems: 'center',
    gap: 16,
    padding: 24,
    borderRadius: 20,
    borderWidth: 1,
    borderColor: PALETTE.rule,
    backgroundColor: PALETTE.page,
  },
  name: {fontSize: 18, lineHeight: 26, fontWeight: 'bold', color: PALETTE.ink},
  offers: {
    flexGrow: 1,
    width: '100%',
    maxWidth: 260,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 10,
  },
  hint: {fontSize: 12, lineHeight: 18, textAlign: 'center', color: PALETTE.secondary},
  button: {
    alignSelf: 'stretch',
    height: 46,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 999,
    backgroundColor: PALETTE.accent,
    boxShadow: `0 6px 14px -6px ${PALETTE.accentShadow}`,
  },
  buttonText: {fontSize: 14, lineHeight: 20, fontWeight: 'bold', color: palette.white},
});
