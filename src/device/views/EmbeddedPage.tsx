import {useImperativeHandle, useRef, type Ref} from 'react';
import {View, type StyleProp, type ViewStyle} from 'react-native';
import {WebView, type WebViewProps} from 'react-native-webview';
import {pageBox} from '../pageBox';
import {PageFailure} from './PageFailure';

/** A page of the web, or the text of one that the app has written itself. */
type EmbeddedPageSource = {uri: string} | {html: string};

export interface EmbeddedPageHandle {
  /** Runs a script in the page that is shown now. False when the platform cannot do that for this page. */
  runScript: (script: string) => boolean;
  /** Shows another address in the same view. */
  open: (uri: string) => void;
}

/** How the phone's web view behaves, under the toolkit's names; a browser's frame has no such choices. */
export type EmbeddedPageSettings = Pick<
  WebViewProps,
  | 'allowsInlineMediaPlayback'
  | 'androidLayerType'
  | 'bounces'
  | 'domStorageEnabled'
  | 'javaScriptCanOpenWindowsAutomatically'
  | 'javaScriptEnabled'
  | 'mediaPlaybackRequiresUserAction'
  | 'nestedScrollEnabled'
  | 'originWhitelist'
  | 'overScrollMode'
  | 'scalesPageToFit'
  | 'scrollEnabled'
  | 'setSupportMultipleWindows'
  | 'sharedCookiesEnabled'
  | 'showsHorizontalScrollIndicator'
  | 'showsVerticalScrollIndicator'
  | 'thirdPartyCookiesEnabled'
>;

export interface EmbeddedPageProps {
  source: EmbeddedPageSource;
  /** What a screen reader calls the page. */
  label: string;
  ref?: Ref<EmbeddedPageHandle>;
  style?: StyleProp<ViewStyle>;
  settings?: EmbeddedPageSettings;
  /** A text that the page sent with `ReactNativeWebView.postMessage(text)`, and the address or origin of its sender. */
  onMessage?: (text: string, sender: string) => void;
  /** Asked on the phone before the page is led to another address. */
  mayLoad?: (url: string) => boolean;
  /** The system has ended the page's process. The view stays dead. */
  onProcessGone?: () => void;
  onLoadStart?: () => void;
  /** The end of every load, also of a failed one. */
  onLoadEnd?: () => void;
  /** The address and title now shown; the title is empty where the platform hides it. */
  onNavigation?: (page: {url: string; title: string}) => void;
  onLoadError?: (description: string) => void;
  onHttpError?: (status: number, description: string) => void;
}

/** A web page inside the app: as high as its style says, else it fills its parent. */
export function EmbeddedPage({source, label, ref, style, settings, mayLoad, ...on}: EmbeddedPageProps) {
  const view = useRef<WebView<object>>(null);
  useImperativeHandle(
    ref,
    (): EmbeddedPageHandle => ({
      runScript: script => {
        view.current?.injectJavaScript(script);
        return view.current !== null;
      },
      open: uri => view.current?.injectJavaScript(`location.href = ${JSON.stringify(uri)}; true;`),
    }),
    [],
  );

  return (
    <View style={pageBox(style)}>
      <WebView<object>
        {...settings}
        ref={view}
        source={source}
        style={SEE_THROUGH}
        accessibilityLabel={label}
        onMessage={({nativeEvent}) => on.onMessage?.(nativeEvent.data, nativeEvent.url)}
        onShouldStartLoadWithRequest={mayLoad && (({url}) => mayLoad(url))}
        onRenderProcessGone={on.onProcessGone}
        onContentProcessDidTerminate={on.onProcessGone}
        onLoadStart={on.onLoadStart}
        onLoadEnd={on.onLoadEnd}
        onLoad={({nativeEvent: {url, title}}) => on.onNavigation?.({url, title})}
        // Changes without a load, too; while one goes on, Android gives the address for a title.
        onNavigationStateChange={({url, title, loading}) => {
          if (!loading) on.onNavigation?.({url, title});
        }}
        renderError={() => <PageFailure onRetry={() => view.current?.reload()} />}
        onError={({nativeEvent}) => on.onLoadError?.(nativeEvent.description)}
        onHttpError={({nativeEvent}) => on.onHttpError?.(nativeEvent.statusCode, nativeEvent.description)}
      />
    </View>
  );
}

// The view's own white would hide the colour that the caller gives to the box.
const SEE_THROUGH = {backgroundColor: 'transparent'};
