import ExternalLink from 'lucide-react-native/icons/external-link';
import {StyleSheet, Text, View} from 'react-native';
import {getEnvVar} from '@/core/env';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {CONTACT_LINES, openExternalUrl, PALETTE, SITE} from './site';
import {SiteLogo} from './SiteLogo';

const FILINGS = ['SITE_FILING_TEXT', 'SECURITY_FILING_TEXT', 'OPERATOR_NAMES'];

export function SiteFooter({isSmall}: {isSmall: boolean}) {
  const layout = isSmall ? stacked : sideBySide;
  const line = (text: string) => (
    <Text key={text} style={[styles.text, layout.text]}>
      {text}
    </Text>
  );
  return (
    <View role="contentinfo" style={[styles.footer, layout.footer]}>
      <View style={layout.logo}>
        <SiteLogo size={32} isMobile={isSmall} />
      </View>
      <View style={[styles.rule, layout.rule]} />
      <View style={layout.contact}>
        {CONTACT_LINES.map(line)}
        <GeneralPressable
          role="link"
          hoverType="opacity"
          onPress={() => openExternalUrl(SITE.company)}
          style={styles.link}
        >
          <Text style={[styles.text, {color: PALETTE.accent}]}>公司官网</Text>
          <ExternalLink size={14} color={PALETTE.accent} />
        </GeneralPressable>
      </View>
      <View style={[styles.rule, layout.rule]} />
      <View style={layout.filings}>{FILINGS.map(name => line(getEnvVar(name, '')))}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  footer: {
    width: '100%',
    maxWidth: 1120,
    alignSelf: 'center',
    paddingTop: 24,
    borderTopWidth: 1,
    borderColor: PALETTE.rule,
  },
  rule: {alignSelf: 'stretch', backgroundColor: PALETTE.rule},
  text: {fontSize: 12, lineHeight: 18, color: PALETTE.footer},
  link: {flexDirection: 'row', alignItems: 'center', gap: 4},
});

const sideBySide = StyleSheet.create({
  footer: {flexDirection: 'row', alignItems: 'center', gap: 28},
  logo: {minWidth: 140},
  rule: {width: 1},
  contact: {flex: 1, alignItems: 'flex-start', gap: 4},
  filings: {maxWidth: 280, flexShrink: 1, gap: 4},
  text: {textAlign: 'left'},
});

const stacked = StyleSheet.create({
  footer: {alignItems: 'center', gap: 16},
  logo: {alignItems: 'center'},
  rule: {height: 1},
  contact: {alignItems: 'center', gap: 4},
  filings: {gap: 4},
  text: {textAlign: 'center'},
});
