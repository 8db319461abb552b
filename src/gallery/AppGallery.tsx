import {AppStores} from '@/app/AppStores';
import {CreditSamples} from './CreditSamples';
import {MessageGallery} from './messages/MessageGallery';
import {Gallery} from './kit/Gallery';

/** The building blocks of the screens: every kind of message, then the kit. */
export function AppGallery() {
  return (
    <Gallery>
      <AppStores>
        <MessageGallery />
        <CreditSamples />
      </AppStores>
    </Gallery>
  );
}
