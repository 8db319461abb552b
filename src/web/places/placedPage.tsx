import {memo, type ComponentType} from 'react';

/** A page that is drawn once the stores hold again what it had open. Both parts are given as they are fetched. */
export async function placedPage(
  place: Promise<() => boolean>,
  page: Promise<ComponentType>,
): Promise<ComponentType> {
  const [useOpenAgain, Page] = await Promise.all([place, page]);
  // The page follows by itself what is open, and need not be drawn once more because that is noted here.
  const StillPage = memo(Page);
  return function PlacedPage() {
    return useOpenAgain() && <StillPage />;
  };
}
