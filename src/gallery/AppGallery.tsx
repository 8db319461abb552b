import {MessageGallery} from './messages/MessageGallery';
import {Gallery} from './kit/Gallery';

/** The building blocks of the screens: every kind of message, then the kit. */
export function AppGallery() {
  return (
    <Gallery>
      <MessageGallery />
    </Gallery>
  );
}
