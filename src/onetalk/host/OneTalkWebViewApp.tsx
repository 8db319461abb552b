import {useRef} from 'react';
import {getWebViewConfig} from '@/core/platform';
import {EmbeddedPage} from '@/device/views/EmbeddedPage';
import {ONETALK_CONSTANTS} from '../sites';
import {LoadErrorBox} from './LoadErrorBox';
import {useLoadFailure, type LoadState} from './useLoadFailure';
import {useOneTalkScraper, type HostOf} from './useOneTalkScraper';

const SOURCE = {uri: ONETALK_CONSTANTS.BASE_URL};

// A link into another app would fail as a load, and take the inbox with it.
const isWebAddress = (url: string) => /^(https?|about|blob|data):/i.test(url);

/** The inbox page in the phone's web view. */
export function OneTalkWebViewApp() {
  const host = useOneTalkScraper({platform: 'app'});
  const {viewKey, error, ...load} = useLoadFailure(host.onPageLost);
  if (error !== undefined) return <LoadErrorBox error={error} />;
  return <InboxView key={viewKey} host={host} {...load} />;
}

function InboxView({host, onError, renew}: {host: HostOf<'app'>} & Omit<LoadState, 'error'>) {
  const hasFailed = useRef(false);
  return (
    <EmbeddedPage
      ref={host.webviewRef}
      label="阿里国际站"
      source={SOURCE}
      settings={getWebViewConfig('app')}
      mayLoad={isWebAddress}
      onMessage={host.onMessage}
      // A failed load ends too, on the system's error page.
      onLoadEnd={() => void (hasFailed.current || host.onWebViewLoaded())}
      onLoadError={description => {
        const text = description || 'Unknown error';
        console.error('WebView Error:', text);
        hasFailed.current = true;
        onError(text);
      }}
      onHttpError={(status, description) => console.error('HTTP Error:', status, description)}
      onProcessGone={renew}
    />
  );
}
