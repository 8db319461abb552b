import {
  createContext,
  memo,
  useContext,
  useEffect,
  useEffectEvent,
  useState,
  type PropsWithChildren,
  type RefObject,
} from 'react';
import {Modal, type TextInputInstance} from 'react-native';
import {ToastHost} from '@/ui/ToastHost';

export interface ModalLayerProps {
  visible: boolean;
  animationType: 'none' | 'slide' | 'fade';
  /** The system's back action or the Escape key. */
  onRequestClose?: () => void;
}

// A little longer than the toolkit's own way out.
const EXIT_MS = 400;

/** null outside of any layer, else whether the layer has come to rest. */
const LayerAtRestContext = createContext<boolean | null>(null);

/**
 * A layer over the whole window. While closed it costs next to nothing, so every row of a list may have one.
 * Layers stack in the order in which they open, and the back action reaches the top one only.
 */
export function ModalLayer({visible, ...layer}: PropsWithChildren<ModalLayerProps>) {
  const [isPresent, setIsPresent] = useState(visible);
  if (visible && !isPresent) setIsPresent(true);
  if (!visible && !isPresent) return null;
  return <PresentLayer {...layer} visible={visible} onGone={() => setIsPresent(false)} />;
}

function PresentLayer({
  visible,
  animationType,
  onRequestClose,
  onGone,
  children,
}: PropsWithChildren<ModalLayerProps & {onGone: () => void}>) {
  const [isAtRest, setIsAtRest] = useState(false);

  const leave = useEffectEvent(onGone);
  useEffect(() => {
    if (visible) return;
    const timer = setTimeout(() => leave(), EXIT_MS);
    return () => clearTimeout(timer);
  }, [visible]);

  return (
    <Modal
      visible={visible}
      transparent
      animationType={animationType}
      // Both, so that the layer begins where the screen does and window positions hold in it too.
      statusBarTranslucent
      navigationBarTranslucent
      onShow={() => setIsAtRest(true)}
      onRequestClose={onRequestClose}
    >
      <LayerAtRestContext.Provider value={isAtRest}>
        <HeldWhileLeaving isLeaving={!visible}>{children}</HeldWhileLeaving>
      </LayerAtRestContext.Provider>
      {visible && <ToastHost />}
    </Modal>
  );
}

/** Owners often clear what a dialog is about as they close it. On its way out it keeps what it showed. */
const HeldWhileLeaving = memo(
  function HeldWhileLeaving({children}: PropsWithChildren<{isLeaving: boolean}>) {
    return children;
  },
  (_shown, next) => next.isLeaving,
);

/**
 * Gives the field the focus as soon as it is shown. In a layer that still slides in, the focus would make
 * a browser scroll to the field and keep Android's keyboard closed, so there it waits for the layer.
 * Returns what to pass as the field's own `autoFocus`.
 */
export function useAutoFocus(field: RefObject<TextInputInstance | null>, wanted: boolean) {
  const isAtRest = useContext(LayerAtRestContext);
  useEffect(() => {
    if (wanted && isAtRest) field.current?.focus();
  }, [field, wanted, isAtRest]);
  return wanted && isAtRest === null;
}
