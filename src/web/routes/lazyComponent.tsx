import {useEffect, useState, type ComponentType} from 'react';
import {PageLoadFailure, PageLoading} from './pageStates';

export type LazyComponent<Props> = ComponentType<Props> & {
  /** Fetches the script ahead of need. Never fails: a failure is met again, and shown, when it is needed. */
  preload(): void;
};

/**
 * A component whose script is fetched when it is first shown.
 * React's own `lazy` keeps a failure for good, and holds a quick answer back behind its placeholder.
 */
export function lazyComponent<Props extends object>(
  load: () => Promise<ComponentType<Props>>,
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
        (failure: unknown) => {
          console.warn('[navigation] Failed to load a page:', failure);
          setStatus('failed');
        },
      );
    }, [status]);

    if (status === 'ready' && Loaded) return <Loaded {...props} />;
    return status === 'failed' ? <PageLoadFailure onRetry={() => setStatus('loading')} /> : <PageLoading />;
  }

  return Object.assign(Lazy, {preload: () => void fetchScript().catch(() => undefined)});
}
