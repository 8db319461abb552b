import {MessageGallery} from '@/messages/gallery/MessageGallery';
import {Gallery} from '@/ui/gallery/Gallery';

/** The building blocks of the screens: every kind of message, then the kit. */
export function AppGallery() {
  return (
    <Gallery>
      <MessageGallery />
    </Gallery>
  );
}
