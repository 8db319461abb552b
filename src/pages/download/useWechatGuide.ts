import {useEffect, useState} from 'react';
import {tryOpenExternalCandidates} from './externalOpen';
import type {PlatformContext} from './platformContext';

/** WeChat's own browser downloads no app. The page tries to leave it, and else shows the visitor the way out. */
export function useWechatGuide(pageUrl: string, context: PlatformContext) {
  const [isShown, setIsShown] = useState<boolean>();

  useEffect(() => {
    if (!(context.isWeb && context.isMobile && context.isWechatBrowser)) return;
    async function runAutoTry() {
      const hasLeft = await tryOpenExternalCandidates(pageUrl, context);
      // A visitor who was quicker, and has closed the guide already, does not get it again.
      if (!hasLeft) setIsShown(known => known ?? true);
    }
    void runAutoTry();
  }, [pageUrl, context]);

  return {
    isShown: isShown ?? false,
    close: () => setIsShown(false),
    leadOut() {
      setIsShown(true);
      void tryOpenExternalCandidates(pageUrl, context);
    },
  };
}
