import {Activity, useInsertionEffect, useRef, useState, type ComponentType} from 'react';
import {NAVIGATION_ROUTES} from '@/core/constants';
import {useOutOfReach} from '@/device/repairs/hiddenPage';
import type {SimpleRouteEntry} from '@/navigation/router/types';
import {ScreenBoundary} from '@/ui/ScreenBoundary';

/**
 * This page stays as it was left, out of sight, once it has been opened: how far a mail was read nobody can ask of the
 * frame that holds a stranger's text.
 */
const KEPT_PATH = NAVIGATION_ROUTES.EMAIL;

export function UserPage({route: {path, component: Page}}: {route: SimpleRouteEntry}) {
  const isKeptPage = path === KEPT_PATH;
  const [KeptPage, setKeptPage] = useState<ComponentType>();
  if (isKeptPage && !KeptPage) setKeptPage(() => Page);
  return (
    <>
      {!isKeptPage && (
        <ScreenBoundary subject={path}>
          <Page />
        </ScreenBoundary>
      )}
      {KeptPage && <KeptLayer Page={KeptPage} isShown={isKeptPage} />}
    </>
  );
}

function KeptLayer({Page, isShown}: {Page: ComponentType; isShown: boolean}) {
  const layer = useRef<HTMLDivElement>(null);
  const outOfReach = useOutOfReach(!isShown);
  // React takes out of the layout what it hides, and does so again with each change there. Safari then forgets how far a
  // frame was read. So the page gets its size back, unseen, before anything asks for the layout.
  useInsertionEffect(() => {
    const page = layer.current?.firstElementChild;
    if (isShown || !(page instanceof HTMLElement)) return;
    const layOut = () => page.style.removeProperty('display');
    layOut();
    const changes = new MutationObserver(layOut);
    changes.observe(page, {attributeFilter: ['style']});
    return () => changes.disconnect();
  }, [isShown]);
  return (
    <div ref={layer} {...outOfReach} style={isShown ? FILL : RESTING}>
      <Activity mode={isShown ? 'visible' : 'hidden'}>
        <ScreenBoundary subject={isShown}>
          <Page />
        </ScreenBoundary>
      </Activity>
    </div>
  );
}

const FILL = {display: 'flex', flex: 1, minHeight: 0} as const;
const RESTING = {...FILL, position: 'absolute', inset: 0, visibility: 'hidden'} as const;
