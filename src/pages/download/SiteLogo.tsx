import {Image, StyleSheet, View} from 'react-native';
import Svg, {Path} from 'react-native-svg';
import {getLocalImageSource} from '@/core/images';
import {PALETTE} from './site';

const NAME =
  'M.8 2.4h6.4M4 2.4v9.8M7.2 9h4.4c0-2-.9-3.2-2.2-3.2S7.2 7.2 7.2 9s.9 3.2 2.3 3.2c.8 0 1.4-.3 1.8-.9' +
  'M16.9 6.7c-.3-.6-.9-.9-1.6-.9-.9 0-1.5.6-1.5 1.5 0 2.2 3.3 1 3.3 3.3 0 1-.7 1.6-1.7 1.6-.8 0-1.5-.4-1.8-1.1' +
  'M22.4 6.7c-.3-.6-.9-.9-1.6-.9-.9 0-1.5.6-1.5 1.5 0 2.2 3.3 1 3.3 3.3 0 1-.7 1.6-1.7 1.6-.8 0-1.5-.4-1.8-1.1' +
  'M29.2 5.8v6.4M29.2 9a2.3 3.2 0 1 1-4.6 0 2.3 3.2 0 0 1 4.6 0M31.9 2v10.2' +
  'M34.2 5.8l2.3 6.4M38.8 5.8l-2.7 7.8c-.3 1-.8 1.5-1.7 1.5';
const AI = 'M1.2 10.8 5.6 1l4.4 9.8M2.8 7.6h5.6M14.4 1v9.8';

const PEN = {fill: 'none', strokeLinecap: 'round', strokeLinejoin: 'round'} as const;

export function DownloadSiteWordmark({isMobile}: {isMobile: boolean}) {
  const scale = isMobile ? 0.92 : 1;
  return (
    <View role="img" aria-label="Tessaly AI" style={[styles.row, {gap: isMobile ? 3 : 4}]}>
      <Svg width={39.5323 * scale} height={15.906 * scale} viewBox="0 0 39.5323 15.906">
        <Path {...PEN} d={NAME} stroke={PALETTE.ink} strokeWidth={1.4} />
      </Svg>
      <Svg width={18 * scale} height={13 * scale} viewBox="0 0 18 13">
        <Path {...PEN} d={AI} stroke={PALETTE.accent} strokeWidth={1.9} />
      </Svg>
    </View>
  );
}

export function SiteLogo({size, isMobile}: {size: number; isMobile: boolean}) {
  return (
    <View style={[styles.row, styles.logo]}>
      <Image
        source={getLocalImageSource('tessaly/tessaly_32_3x.png')}
        accessible={false}
        style={{width: size, height: size, borderRadius: size / 2}}
      />
      <DownloadSiteWordmark isMobile={isMobile} />
    </View>
  );
}

const styles = StyleSheet.create({row: {flexDirection: 'row', alignItems: 'center'}, logo: {gap: 6}});
