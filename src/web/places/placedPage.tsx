import {memo, type ComponentType} from 'react';

/** A page that is drawn once the stores hold again what it had open. */
export function placedPage(useOpenAgain: () => boolean, Page: ComponentType): ComponentType {
  // What is open changes for the page too, but in its own time.
  const StillPage = memo(Page);
  return function PlacedPage() {
    return useOpenAgain() && <StillPage />;
  };
}
