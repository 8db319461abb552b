import {useEffect, useState, type ComponentType} from 'react';
import {loadNewVersion} from '@/device/browsing/newVersion';
import {onNetworkBack} from '@/device/browsing/onNetworkBack';
import {PageLoading} from './states/PageLoading';
import {RetryNotice} from './states/RetryNotice';

type LazyComponent<Props> = ComponentType<Props> & {
  /** Fetches the script ahead of need. Never fails: a failure is met again, and shown, when it is needed. */
  preload(): void;
};

interface LazyOptions<Props> {
  /** Stands in its place until it is there, with the same properties. */
  Waiting?: ComponentType<Props>;
  Failure?: ComponentType<Props & {onRetry: () => void}>;
}

export const PageLoadFailure = ({onRetry}: {onRetry: () => void}) => (
  <RetryNotice text="页面加载失败，请检查网络后重试" buttonText="重试" onRetry={onRetry} />
);

/**
 * A component whose script is fetched when it is first shown.
 * React's own `lazy` keeps a failure for good, and holds a quick answer back behind its placeholder.
 */
export function lazyComponent<Props extends object>(
  load: () => Promise<ComponentType<Props>>,
  {Waiting = PageLoading, Failure = PageLoadFailure}: LazyOptions<Props> = {},
): LazyComponent<Props> {
  let Loaded: ComponentType<Props> | undefined;
  const fetchScript = async () => {
    Loaded ??= await load();
  };

  function Lazy(props: Props) {
    const [status, setStatus] = useState<'loading' | 'failed' | 'ready'>(Loaded ? 'ready' : 'loading');

    useEffect(() => {
      if (status !== 'loading') return;
      fetchScript().then(
        () => setStatus('ready'),
        async (failure: unknown) => {
          console.warn('[navigation] Failed to load a page:', failure);
          // The site drops this version's scripts when it gets a new one. Then the page is loaded again.
          if (!(await loadNewVersion())) setStatus('failed');
        },
      );
    }, [status]);
    useEffect(() => (status === 'failed' ? onNetworkBack(() => setStatus('loading')) : undefined), [status]);

    if (status === 'ready' && Loaded) return <Loaded {...props} />;
    if (status === 'loading') return <Waiting {...props} />;
    return <Failure {...props} onRetry={() => setStatus('loading')} />;
  }

  return Object.assign(Lazy, {preload: () => void fetchScript().catch(() => undefined)});
}
