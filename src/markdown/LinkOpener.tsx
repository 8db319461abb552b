import {memo, useEffect, useEffectEvent, useState} from 'react';
import {Linking} from 'react-native';
import {getEnvVar} from '@/core/env';
import {withScheme} from '@/device/browsing/addressSchemes';
import {showDialog} from '@/device/dialog';
import {DESTINATIONS} from '@/navigation/destinations';
import {useGoTo} from '@/navigation/useGoTo';
import {useOpenFileByKey} from '@/state/destinations/useOpenFileByKey';
import {isWebAndDesktop} from '@/core/platform';
import {openAndTell, showUnopened} from '@/ui/openAndTell';
import {LinkSheet} from './LinkSheet';

const OWN_PAGES = [DESTINATIONS.privacy, DESTINATIONS.terms, DESTINATIONS.algo];

const readOwnDomain = () => getEnvVar('EXPO_PUBLIC_DOMAIN') || 'www.quenmark.example';

/** Another object for every press, also on the same link. */
export interface LinkPress {
  url: string;
}

const FILE_NAME = /^[^/]+\.(?:md|markdown|pdf|docx?|xlsx?|pptx?|csv|txt|png|jpe?g)$/i;

/** A link's address outside the app; nothing for the key of a generated file. */
function addressOf(url: string): string | undefined {
  if (/^(?:https?:\/\/|mailto:|tel:)/i.test(url)) return url;
  if (/^[^\s/@]+@[^\s/@]+\.[a-z]{2,}$/i.test(url)) return `mailto:${url}`;
  // The keys of files have folders where the names of sites have a dot.
  const address = withScheme(url);
  return address === url || FILE_NAME.test(url) ? undefined : address;
}

/**
 * Opens what a pressed link points to: one of the app's own pages, a generated file by its key, or any other
 * address in a sheet or a new tab. It is mounted with the first press, which most texts never get.
 */
export const LinkOpener = memo(function LinkOpener({press}: {press: LinkPress}) {
  const [sheetUrl, setSheetUrl] = useState<string | null>(null);
  const goTo = useGoTo();
  const openFile = useOpenFileByKey();

  const openSite = async (url: string) => {
    const ownPage = url.includes(readOwnDomain()) && OWN_PAGES.find(({path}) => url.includes(path));
    if (ownPage) goTo(ownPage);
    // Many sites refuse to be shown in a frame.
    else if (isWebAndDesktop()) await Linking.openURL(url);
    else if (await Linking.canOpenURL(url)) setSheetUrl(url);
    else showUnopened(url);
  };

  const openLink = useEffectEvent(async (url: string) => {
    try {
      const address = addressOf(url);
      if (!address) await openFile(url);
      else if (/^https?:/i.test(address)) await openSite(address);
      else await openAndTell(address);
    } catch (error) {
      console.error('打开链接失败:', error);
      showDialog('错误', '打开链接时发生错误');
    }
  });
  // The effects of a press run before it ends, so a browser still allows the new tab.
  // oxlint-disable-next-line react/set-state-in-effect -- the sheet opens only after a wait
  useEffect(() => void openLink(press.url), [press]);

  return <LinkSheet url={sheetUrl} onClose={() => setSheetUrl(null)} />;
});
