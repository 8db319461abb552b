import type {ComponentType} from 'react';

/** A page that is drawn once the stores hold again what it had open. */
export const placedPage = (useOpenAgain: () => boolean, Page: ComponentType): ComponentType =>
  function PlacedPage() {
    return useOpenAgain() && <Page />;
  };
