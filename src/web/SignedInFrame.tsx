import {useCallback, useEffect, type PropsWithChildren} from 'react';
import {ROUTES} from '@/core/constants';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';
import {ShareImageStage} from '@/sharing/ShareImageStage';
import {writeInNewChat} from '@/state/chat/composerDrafts';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {CompactAppLayout} from './layout/CompactAppLayout';
import {useViewMemberAgain} from './places/useViewMemberAgain';
import {TillHost} from './TillHost';

/** After the first page and its data have had the line to themselves. */
const PRELOAD_DELAY_MS = 2000;

interface SignedInFrameProps extends PropsWithChildren {
  preloadPage: (path: string) => void;
}

/** What stands around every page of a signed-in user. */
export function SignedInFrame({preloadPage, children}: SignedInFrameProps) {
  const handleNewChat = useNavigationContext(workspace => workspace.handleNewChat);
  const navigate = useSimpleNavigation(router => router.navigate);
  const isCurrentRoute = useSimpleNavigation(router => router.isCurrentRoute);
  useViewMemberAgain();

  const startChat = useCallback(() => {
    void handleNewChat();
    writeInNewChat();
    if (!isCurrentRoute(ROUTES.CHAT)) navigate(ROUTES.CHAT);
  }, [handleNewChat, isCurrentRoute, navigate]);

  // So that the areas of every day open at once, also when the network has gone since.
  useEffect(() => {
    const paths = [ROUTES.CHAT, ROUTES.FILE, ROUTES.CUSTOMER];
    const timer = setTimeout(() => paths.forEach(path => preloadPage(path)), PRELOAD_DELAY_MS);
    return () => clearTimeout(timer);
  }, [preloadPage]);

  return (
    <>
      <CompactAppLayout onNewChat={startChat}>{children}</CompactAppLayout>
      <TillHost />
      <ShareImageStage />
    </>
  );
}
