import {useCallback, useState} from 'react';
import {Linking} from 'react-native';
import {getEnvVar} from '@/core/env';
import {showDialog} from '@/device/dialog';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {DESTINATIONS} from '@/navigation/destinations';
import {useGoTo} from '@/navigation/useGoTo';
import {useOpenFile} from '@/state/destinations/useOpenFile';
import {useOpenSharedFile} from '@/state/destinations/useOpenSharedFile';
import {isWebAndDesktop} from '@/core/platform';

const OWN_PAGES = [DESTINATIONS.privacy, DESTINATIONS.terms, DESTINATIONS.algo];

const readOwnDomain = () => getEnvVar('EXPO_PUBLIC_DOMAIN') || 'www.quenmark.example';

/**
 * Opens what a link of a text points to: one of the app's own pages, a generated file by its key, or any other
 * address in a sheet or a new tab. Returns the handler, the address that the sheet shows, and what closes it.
 */
export function useLinkOpener() {
  const [ownDomain] = useState(readOwnDomain);
  const [sheetUrl, setSheetUrl] = useState<string | null>(null);
  const files = useNavigationContext(workspace => workspace.files);
  const refreshFiles = useNavigationContext(workspace => workspace.refreshFiles);
  const showFile = useOpenFile();
  const goTo = useGoTo();
  const openSharedFile = useOpenSharedFile();

  const openAddress = async (url: string) => {
    const ownPage = url.includes(ownDomain) && OWN_PAGES.find(({path}) => url.includes(path));
    if (ownPage) goTo(ownPage);
    // Many sites refuse to be shown in a frame.
    else if (isWebAndDesktop()) await Linking.openURL(url);
    else if (await Linking.canOpenURL(url)) setSheetUrl(url);
    else showDialog('错误', '无法打开此链接');
  };

  const openFile = async (key: string) => {
    if (openSharedFile(key)) return;
    const hasKey = (file: {key: string}) => file.key === key;
    const file = files.find(hasKey) ?? (await refreshFiles()).find(hasKey);
    if (file) showFile(file);
  };

  const openLink = async (url: string) => {
    try {
      await (/^https?:\/\//.test(url) ? openAddress(url) : openFile(url));
    } catch (error) {
      console.error('打开链接失败:', error);
      showDialog('错误', '打开链接时发生错误');
    }
  };
  const closeSheet = useCallback(() => setSheetUrl(null), []);
  return {openLink, sheetUrl, closeSheet};
}
