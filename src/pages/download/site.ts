import {Linking} from 'react-native';

import {palette} from '@/ui/tokens';

/** The web site's own colours, which do not follow the app's theme. */
export const PALETTE = {
  accent: palette.brand_1,
  accentShadow: '#2ABFA9',
  pink: '#F57CBF',
  ink: '#202C3F',
  secondary: '#6B7280',
  footer: '#8A9399',
  rule: palette.border_1,
  page: palette.white,
} as const;

export const SITE = {
  home: 'https://www.quenmark.example',
  pricing: 'https://www.quenmark.example/pricing',
  documentation: 'https://docs.quenmark.example',
  help: 'https://docs.quenmark.example/getting-started',
  company: 'https://about.quenmark.example',
  appStore: 'itms-apps://apps.apple.com/cn/app/id0000000000',
} as const;

export const CONTACT_LINES = ['商务合作：business@quenmark.example', '客户服务：support@quenmark.example'];

/** For the site's own addresses, the store's and the installers'. */
export function openExternalUrl(address: string | undefined): void {
  if (address) Linking.openURL(address).catch(() => undefined);
}
