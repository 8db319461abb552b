import {LinearGradient} from 'expo-linear-gradient';
import {LinkedCodeNote} from '@/auth/LinkedCodeNote';
import {useState} from 'react';
import {ScrollView, StyleSheet, useWindowDimensions, View} from 'react-native';
import {getCurrentPageUrl} from '@/device/browsing/browserPage';
import {DesktopDownloads, MobileDownloads} from './download/Downloads';
import {detectPlatformContext} from './download/platformContext';
import {Showcase} from './download/Showcase';
import {PALETTE} from './download/site';
import {SiteFooter} from './download/SiteFooter';
import {SiteHeader} from './download/SiteHeader';
import {useWechatGuide} from './download/useWechatGuide';
import {WechatGuide} from './download/WechatGuide';

const LEAST_DESKTOP_WIDTH = 600;

const mint = (opacity: number) => `rgba(64, 210, 191, ${opacity})`;

/** Hands out the product's clients, to anybody. */
export function DownloadPage() {
  const [context] = useState(detectPlatformContext);
  const [pageUrl] = useState(getCurrentPageUrl);
  const guide = useWechatGuide(pageUrl, context);
  const {isMobile, isWechatBrowser} = context;
  // The device chooses what is offered. A computer's narrow window only borrows the phone's measures.
  const isSmall = useWindowDimensions().width < LEAST_DESKTOP_WIDTH || isMobile;

  return (
    <View style={styles.page}>
      <LinearGradient colors={[PALETTE.page, mint(0.12), mint(0)]} style={StyleSheet.absoluteFill} />
      <LinearGradient colors={[mint(0), mint(0.08)]} style={StyleSheet.absoluteFill} />
      <ScrollView
        showsVerticalScrollIndicator={false}
        contentContainerStyle={[styles.column, isSmall ? styles.close : styles.airy]}
      >
        <SiteHeader isMobile={isMobile} isSmall={isSmall} />
        <Showcase isSmall={isSmall}>
          <LinkedCodeNote text="已为您保留：注册后用此浏览器登录一次网页版，您和好友即可获得奖励" />
          {isMobile ? (
            <MobileDownloads onPress={isWechatBrowser ? guide.leadOut : undefined} />
          ) : (
            <DesktopDownloads pageUrl={pageUrl} />
          )}
        </Showcase>
        <SiteFooter isSmall={isSmall} />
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
