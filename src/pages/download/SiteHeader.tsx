import {StyleSheet, Text, View} from 'react-native';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {palette} from '@/ui/tokens';
import {openExternalUrl, PALETTE, SITE} from './site';
import {SiteLogo} from './SiteLogo';

interface SiteEntry {
  label: string;
  url?: string;
  /** The page that the visitor is on. */
  isActive?: boolean;
}

const PRICING = {label: '定价', url: SITE.pricing};
const DOCUMENTATION = {label: '文档', url: SITE.documentation};
const HELP = {label: '使用帮助', url: SITE.help};

const MOBILE_ENTRIES: SiteEntry[] = [PRICING, DOCUMENTATION, HELP];
const DESKTOP_ENTRIES: SiteEntry[] = [
  PRICING,
  {label: '案例', url: SITE.home},
  DOCUMENTATION,
  HELP,
  {label: '下载', isActive: true},
];

const openHome = () => openExternalUrl(SITE.home);

export function SiteHeader({isMobile, isSmall}: {isMobile: boolean; isSmall: boolean}) {
  const text = [styles.text, {fontSize: isMobile ? 12 : 14}];
  const gap = isMobile ? 12 : 32;
  // A computer's five entries find no room between logo and button.
  const hasOwnLine = isSmall && !isMobile;
  const entries = (
    <View role="navigation" style={[styles.entries, hasOwnLine ? styles.ownLine : {flex: 1, columnGap: gap}]}>
      {(isMobile ? MOBILE_ENTRIES : DESKTOP_ENTRIES).map(({label, url, isActive}) => (
        <GeneralPressable
          key={label}
          role="link"
          aria-current={isActive ? 'page' : undefined}
          hoverType="opacity"
          disabled={!url}
          disabledOpecity={1}
          onPress={() => openExternalUrl(url)}
          style={styles.entry}
        >
          <Text style={[text, {color: PALETTE.ink}]}>{label}</Text>
        </GeneralPressable>
      ))}
    </View>
  );
  return (
    <View role="banner" style={[styles.header, {columnGap: gap}]}>
      <GeneralPressable role="link" hoverType="opacity" onPress={openHome}>
        <SiteLogo size={36} isMobile={isMobile} />
      </GeneralPressable>
      {!hasOwnLine && entries}
      <GeneralPressable
        role="link"
        hoverType="opacity"
        onPress={openHome}
        style={[styles.start, {paddingHorizontal: isMobile ? 12 : 20}]}
      >
        <Text style={[text, styles.startText]}>立即使用</Text>
      </GeneralPressable>
      {hasOwnLine && entries}
    </View>
  );
}

const styles = StyleSheet.create({
  header: {flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'space-between'},
  entries: {flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'flex-end'},
  ownLine: {width: '100%', marginTop: 8, justifyContent: 'space-around'},
  entry: {paddingVertical: 8},
  text: {lineHeight: 20, fontWeight: '500'},
  start: {paddingVertical: 8, borderRadius: 999, backgroundColor: PALETTE.accent},
  startText: {fontWeight: 'bold', color: palette.white},
});
