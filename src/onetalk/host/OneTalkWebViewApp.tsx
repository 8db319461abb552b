import {useRef} from 'react';
import {getWebViewConfig} from '@/core/platform';
import {EmbeddedPage} from '@/device/views/EmbeddedPage';
import {ONETALK_CONSTANTS} from '../sites';
import {LoadErrorBox} from './LoadErrorBox';
import {useLoadFailure, type LoadState} from './useLoadFailure';
import {useOneTalkScraper} from './useOneTalkScraper';

const SOURCE = {uri: ONETALK_CONSTANTS.BASE_URL};

// A link into another app would fail as a load, and take the inbox with it.
const isWebAddress = (url: string) => /^(https?|about|blob|data):/i.test(url);

/** The inbox page in the phone's web view. */
export function OneTalkWebViewApp() {
  const {hostKey, ...load} = useLoadFailure();
  return <Host key={hostKey} {...load} />;
}

function Host({error, onError, renew}: LoadState) {
  const {webviewRef, onMessage, onWebViewLoaded, setListening} = useOneTalkScraper({platform: 'app'});
  const hasFailed = useRef(false);

  if (error !== undefined) return <LoadErrorBox error={error} />;
  return (
    <EmbeddedPage
      ref={webviewRef}
      label="阿里国际站"
      source={SOURCE}
      settings={getWebViewConfig('app')}
      mayLoad={isWebAddress}
      onMessage={onMessage}
      // A failed load ends too, on the system's error page.
      onLoadEnd={() => void (hasFailed.current || onWebViewLoaded())}
      onLoadError={description => {
        const text = description || 'Unknown error';
        console.error('WebView Error:', text);
        hasFailed.current = true;
        // Nobody is left to answer.
        setListening(false);
        onError(text);
      }}
      onHttpError={(status, description) => console.error('HTTP Error:', status, description)}
      onProcessGone={renew}
    />
  );
}
