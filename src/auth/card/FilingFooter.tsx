import type {PropsWithChildren} from 'react';
import {Image, StyleSheet, Text, View} from 'react-native';
import {getEnvVar} from '@/core/env';
import {getLocalImageSource} from '@/core/images';
import {openAddress} from '@/device/browsing/openAddress';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';

/** The registrations that a site in mainland China has to show, and who runs it. */
export function FilingFooter() {
  const {getColor} = useThemeContext();
  return (
    <View style={styles.footer}>
      <View style={styles.filings}>
        <Filing text={getEnvVar('SITE_FILING_TEXT', '')} address={getEnvVar('SITE_FILING_URL', '')} />
        <Filing text={getEnvVar('SECURITY_FILING_TEXT', '')} address={getEnvVar('SECURITY_FILING_URL', '')}>
          <Image source={getLocalImageSource('gongan.png')} accessible={false} style={styles.badge} />
        </Filing>
      </View>
      <Text style={[styles.text, {color: getColor('login_font')}]}>{getEnvVar('OPERATOR_NAMES', '')}</Text>
    </View>
  );
}

function Filing({text, address, children}: PropsWithChildren<{text: string; address: string}>) {
  const {getColor} = useThemeContext();

  async function open() {
    if (!(await openAddress(address))) console.warn('[LoginPage] The filing could not be opened');
  }

  return (
    <GeneralPressable role="link" onPress={() => void open()} style={styles.filing}>
      {children}
      <Text style={[styles.text, {color: getColor('login_font')}]}>{text}</Text>
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  footer: {alignItems: 'center', gap: 2, paddingBottom: 20, opacity: 0.75},
  filings: {flexDirection: 'row', gap: 8},
  filing: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    height: 24,
    paddingHorizontal: 6,
    borderRadius: 6,
  },
  badge: {width: 16, height: 16},
  text: {fontSize: 12, lineHeight: 18},
});
