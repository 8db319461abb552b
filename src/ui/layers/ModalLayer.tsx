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
import {wantsLessMotion} from '@/device/lessMotion';
import {focusedField, useDialogEscape, useDialogFocus, type LayerPhase} from '@/device/repairs/dialogFocus';
import {NamedLayer} from '@/device/repairs/namedLayer';
import {getRuntimeSystemName} from '@/device/system';
import {coverPage} from './coveredPage';
import {ToastHost} from './ToastHost';

interface ModalLayerProps {
  visible: boolean;
  animationType: 'none' | 'slide' | 'fade';
  /** What a screen reader calls the layer. */
  label: string | undefined;
  /** The system's back action or the Escape key. */
  onRequestClose?: () => void;
}

// A little longer than the toolkit's own way out.
const EXIT_MS = 400;
// Android tells that a layer is shown a moment before the keys go to it, and until then no keyboard opens.
const KEYS_FOLLOW_MS = getRuntimeSystemName() === 'android' ? 150 : 0;

const LayerContext = createContext<LayerPhase | null>(null);

/** Where the layer around the caller is on its way; null outside of any. */
export const useLayerPhase = () => useContext(LayerContext);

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
  label,
  onRequestClose,
  onGone,
  children,
}: PropsWithChildren<ModalLayerProps & {onGone: () => void}>) {
  const [isShown, setIsShown] = useState(false);
  // It may be opened again while it is still leaving.
  if (!visible && isShown) setIsShown(false);
  const phase = !visible ? 'leaving' : isShown ? 'open' : 'opening';

  useEffect(coverPage, []);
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
      animationType={wantsLessMotion() && animationType === 'slide' ? 'fade' : animationType}
      aria-label={label}
      // Both, so that the layer begins where the screen does and window positions hold in it too.
      statusBarTranslucent
      navigationBarTranslucent
      onShow={() => setIsShown(true)}
      onRequestClose={onRequestClose}
    >
      <DialogKeys phase={phase} onRequestClose={onRequestClose} />
      <LayerContext.Provider value={phase}>
        <NamedLayer label={label}>
          <HeldWhileLeaving isLeaving={!visible}>{children}</HeldWhileLeaving>
        </NamedLayer>
      </LayerContext.Provider>
      {visible && <ToastHost />}
    </Modal>
  );
}

/** Within the layer, because only there the layer is already part of the page. */
function DialogKeys({phase, onRequestClose}: {phase: LayerPhase} & Pick<ModalLayerProps, 'onRequestClose'>) {
  useDialogFocus(phase);
  useDialogEscape(phase !== 'leaving', onRequestClose);
  return null;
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
  const phase = useLayerPhase();
  const [focusedBefore] = useState(focusedField);
  useEffect(() => {
    if (!wanted || phase !== 'open') return;
    const timer = setTimeout(() => {
      // Whoever has been quicker and types into another field stays there.
      const focused = focusedField();
      if (!focused || focused === focusedBefore) field.current?.focus();
    }, KEYS_FOLLOW_MS);
    return () => clearTimeout(timer);
  }, [field, wanted, phase, focusedBefore]);
  return wanted && phase === null;
}
