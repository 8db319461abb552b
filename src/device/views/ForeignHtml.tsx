import {memo, useRef} from 'react';
import {StyleSheet} from 'react-native';
import {WebView} from 'react-native-webview';
import {openAddress} from '../browsing/openAddress';
import {PageFailure} from './PageFailure';

export interface ForeignHtmlProps {
  /** A whole document. */
  html: string;
  /** What a screen reader calls it. */
  label: string;
  /** As high as its page, and scrolls with what is around it. Only where `canBeWhole`. */
  isWhole?: boolean;
}

/** A page that runs no script tells nobody its height here. */
export const canBeWhole: boolean = false;

/** Links to the web open in the view, those to write or to call outside it, and none starts another app. */
function mayLoad({url}: {url: string}): boolean {
  if (url === 'about:blank' || /^https?:/i.test(url)) return true;
  void openAddress(url);
  return false;
}

/** Shows a stranger's HTML without running any of it. */
export const ForeignHtml = memo(function ForeignHtml({html, label}: ForeignHtmlProps) {
  const view = useRef<WebView<object>>(null);
  return (
    <WebView<object>
      ref={view}
      source={{html}}
      accessibilityLabel={label}
      style={styles.page}
      javaScriptEnabled={false}
      // Or its pictures would load with the seller's inbox sign-in. Never `incognito`: on Android that deletes
      // every cookie of the app.
      thirdPartyCookiesEnabled={false}
      originWhitelist={['*']}
      onShouldStartLoadWithRequest={mayLoad}
      setSupportMultipleWindows={false}
      scalesPageToFit={false}
      showsVerticalScrollIndicator
      startInLoadingState
      renderError={() => <PageFailure onRetry={() => view.current?.reload()} />}
      // Without the address, which is the mail's content.
      onError={({nativeEvent: {code, description}}) => console.error('WebView error:', {code, description})}
    />
  );
});

const styles = StyleSheet.create({page: {flex: 1, backgroundColor: '#ffffff'}});
