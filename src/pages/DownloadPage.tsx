import {LinearGradient} from 'expo-linear-gradient';
import {useState} from 'react';
import {ScrollView, StyleSheet, View} from 'react-native';
import {getCurrentPageUrl} from '@/device/browsing/browserPage';
import {DesktopDownloads, MobileDownloads} from './download/Downloads';
import {detectPlatformContext} from './download/platformContext';
import {Showcase} from './download/Showcase';
import {PALETTE} from './download/site';
import {SiteFooter} from './download/SiteFooter';
import {SiteHeader} from './download/SiteHeader';
import {useWechatGuide} from './download/useWechatGuide';
import {WechatGuide} from './download/WechatGuide';

const mint = (opacity: number) => `rgba(64, 210, 191, ${opacity})`;

/** Hands out the product's clients, to anybody. */
export function DownloadPage() {
  const [context] = useState(detectPlatformContext);
  const [pageUrl] = useState(getCurrentPageUrl);
  const guide = useWechatGuide(pageUrl, context);
  const {isMobile, isWechatBrowser} = context;

  return (
    <View style={styles.page}>
      <LinearGradient colors={[PALETTE.page, mint(0.12), mint(0)]} style={StyleSheet.absoluteFill} />
      <LinearGradient colors={[mint(0), mint(0.08)]} style={StyleSheet.absoluteFill} />
      <ScrollView
        showsVerticalScrollIndicator={false}
        contentContainerStyle={[styles.column, isMobile ? styles.close : styles.airy]}
      >
        <SiteHeader isMobile={isMobile} />
        <Showcase isMobile={isMobile}>
          {isMobile ? (
            <MobileDownloads onPress={isWechatBrowser ? guide.leadOut : undefined} />
          ) : (
            <DesktopDownloads pageUrl={pageUrl} />
          )}
        </Showcase>
        <SiteFooter isMobile={isMobile} />
      </ScrollView>
      <WechatGuide visible={guide.isShown} onClose={guide.close} />
    </View>
  );
}

const styles = StyleSheet.create({
  page: {flex: 1, backgroundColor: PALETTE.page},
  column: {flexGrow: 1, width: '100%', maxWidth: 1232, alignSelf: 'center'},
  close: {padding: 16, paddingBottom: 24, gap: 20},
  airy: {padding: 24, paddingBottom: 32, gap: 28},
});
