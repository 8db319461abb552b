import {useEffect, useState} from 'react';
import {Animated} from 'react-native';
import {onWindowRequest} from '@/device/desktopShell';
import {oneTalkEventEmitter} from '../eventHub';
import {OneTalkScraper} from '../host/OneTalkScraper';
import {LoginCard} from './LoginCard';
import {useInboxService, type ServiceProps} from './useInboxService';

/** The desktop shell's hidden inbox page, with its sign-in card. Mounted once, beside the pages. */
export function OneTalkBackgroundService(props: ServiceProps) {
  const {isActive, pageKey, presence, hide} = useInboxService(props);
  // Held here, so that the card stands where it was left also after a sign-out.
  const [shift] = useState(() => new Animated.ValueXY());
  useEffect(() => onWindowRequest(oneTalkEventEmitter.emit), []);

  if (!isActive) return null;
  return (
    <LoginCard isShown={presence === 'shown'} shift={shift} onClose={hide}>
      <OneTalkScraper key={pageKey} />
    </LoginCard>
  );
}
