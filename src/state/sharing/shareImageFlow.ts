import type {RefObject} from 'react';
import type {HostInstance} from 'react-native';
import {createStore, type StoreApi} from 'zustand';
import type {ChatMessage} from '@/state/chat/types';
import {pause} from '@/core/pause';
import {showToast} from '@/core/toast';
import {captureShareImageStack} from '@/ui/pictures/captureShareImage';
import {savePicture} from '@/ui/pictures/savePicture';
import {withoutPrices} from './withoutPrices';

/** A picture on its way from the chosen messages into the photo library. */
interface ShareImage {
  /** What the picture shows; null while there is none. They are drawn and captured until it has an address. */
  messages: readonly ChatMessage[] | null;
  /** Local address of the finished picture. The preview is open while there is one. */
  uri: string | null;
  isSaving: boolean;
}

export interface ShareImageFlow {
  image: StoreApi<ShareImage>;
  /** Makes a picture of the messages; one that is still being made is given up. */
  start(messages: readonly ChatMessage[]): void;
  /** Takes the picture. To be called as soon as the messages are handed to the view. */
  capture(view: RefObject<HostInstance | null>): Promise<void>;
  save(): Promise<void>;
  close(): void;
}

interface Listener {
  setGenerating(isGenerating: boolean): void;
  onClose(): void;
}

const PAINT_MS = 120;
const IDLE: ShareImage = {messages: null, uri: null, isSaving: false};

const nextFrame = () => new Promise(resolve => requestAnimationFrame(resolve));

/** Gives the messages time to be laid out and painted. */
async function waitForPaint() {
  await nextFrame();
  await nextFrame();
  await pause(PAINT_MS);
}

export function createShareImageFlow({setGenerating, onClose}: Listener): ShareImageFlow {
  const image = createStore<ShareImage>(() => IDLE);

  function close() {
    image.setState(IDLE);
    setGenerating(false);
    onClose();
  }

  return {
    image,
    close,

    start(messages) {
      if (messages.length === 0) return;
      setGenerating(true);
      image.setState({messages: messages.map(withoutPrices), uri: null});
    },

    async capture(view) {
      const {messages} = image.getState();
      // A newer list or the end of the flow has taken its place.
      const isGivenUp = () => image.getState().messages !== messages;
      try {
        await waitForPaint();
        if (isGivenUp()) return;
        const uri = await captureShareImageStack(view);
        if (isGivenUp()) return;
        image.setState({uri});
      } catch (failure) {
        if (isGivenUp()) return;
        console.error('[generateShareImageFromMessages]', failure);
        showToast('生成分享图片失败', 'error');
        image.setState({messages: null});
      }
      setGenerating(false);
    },

    async save() {
      const {uri} = image.getState();
      if (!uri) return;
      image.setState({isSaving: true});
      const isSaved = await savePicture(uri);
      // Closed by hand meanwhile, perhaps with another picture under way.
      if (isSaved && image.getState().uri === uri) close();
      image.setState({isSaving: false});
    },
  };
}
