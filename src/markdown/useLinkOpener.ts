import {NavigationContainerRefContext, NavigationContext as NavigatorContext} from '@react-navigation/native';
import {useCallback, useContext, useState} from 'react';
import {Linking} from 'react-native';
import {ROUTES} from '@/core/constants';
import {getEnvVar} from '@/core/env';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';
import {showDialog} from '@/device/dialog';
import {MOBILE_ROUTES, type MobileRouteName} from '@/navigation/mobileRoutes';
import {toMobileNavigation} from '@/navigation/navigate';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';

const OWN_PAGES: [string, MobileRouteName][] = [
  [ROUTES.PRIVACY, MOBILE_ROUTES.PROFILE.PRIVACY],
  [ROUTES.TERMS, MOBILE_ROUTES.PROFILE.TERMS],
  [ROUTES.ALGO, MOBILE_ROUTES.PROFILE.ALGO],
];

const readOwnDomain = () => getEnvVar('EXPO_PUBLIC_DOMAIN') || 'www.quenmark.example';

/**
 * Opens what a link of a text points to: one of the app's own pages, a generated file by its key, or any other
 * address in a sheet. Returns the handler, the address that the sheet shows, and what closes it.
 */
export function useLinkOpener() {
  const [ownDomain] = useState(readOwnDomain);
  const [sheetUrl, setSheetUrl] = useState<string | null>(null);
  const files = useNavigationContext(workspace => workspace.files);
  const refreshFiles = useNavigationContext(workspace => workspace.refreshFiles);
  const onFileSelect = useNavigationContext(workspace => workspace.onFileSelect);
  const {navigate: openPath} = useSimpleNavigation();
  // The web build has no phone navigator; there the path is enough.
  const container = useContext(NavigationContainerRefContext);
  const navigator = useContext(NavigatorContext) ?? container;

  const goTo = (path: string, screen: MobileRouteName) => {
    openPath(path);
    if (navigator) toMobileNavigation(navigator).navigate(screen);
  };

  const openAddress = async (url: string) => {
    const ownPage = url.includes(ownDomain) && OWN_PAGES.find(([path]) => url.includes(path));
    if (ownPage) goTo(...ownPage);
    else if (await Linking.canOpenURL(url)) setSheetUrl(url);
    else showDialog('错误', '无法打开此链接');
  };

  const openFile = async (key: string) => {
    const hasKey = (file: {key: string}) => file.key === key;
    const file = files.find(hasKey) ?? (await refreshFiles()).find(hasKey);
    if (!file) return;
    onFileSelect(file);
    goTo(ROUTES.FILE, MOBILE_ROUTES.FILE.DETAIL);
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
