import {ROUTES} from '@/core/constants';
import type {MobileNavigation} from '@/navigation/navigate';
import {useGoBack} from '@/navigation/useGoBack';
import {ReleaseList, useOpenReleases} from './about/ReleaseList';
import {SettingsPage, useColumnStyle} from './SettingsPage';

interface MobileFeatureIntroPageProps {
  navigation?: MobileNavigation;
  /** For a caller that shows the page in its own place. */
  onBack?: () => void;
}

/** What each release has brought. */
export function MobileFeatureIntroPage({navigation, onBack}: MobileFeatureIntroPageProps) {
  const goBack = useGoBack(navigation);
  return (
    <SettingsPage title="功能介绍" onBack={onBack ?? (() => goBack(ROUTES.ABOUT_OVRA))}>
      <ReleaseList open={useOpenReleases()} contentStyle={useColumnStyle()} />
    </SettingsPage>
  );
}
