import X from 'lucide-react-native/icons/x';
import type {ReactNode} from 'react';
import {
  Animated,
  KeyboardAvoidingView,
  ScrollView,
  StyleSheet,
  Text,
  View,
  type ColorValue,
  type DimensionValue,
  type ViewStyle,
} from 'react-native';
import {EVEN_LINES} from '@/device/views/evenLines';
import {FROSTED_GLASS} from '@/device/views/frostedGlass';
import {useThemeContext} from '../ColorThemeProvider';
import {IconButton} from '../controls/IconButton';
import {NextStepButton} from '../controls/NextStepButton';
import {putsKeyboardAway} from '../layout/TapAwayView';
import {ms, palette} from '../tokens';
import {useInsets} from '../useInsets';
import {useIsCompact} from '../useIsCompact';
import {useOneAtATime} from '../useOneAtATime';
import {Backdrop} from './Backdrop';
import {ModalLayer, useLayerPhase} from './ModalLayer';
import {SheetHandle} from './SheetHandle';
import {usePullDown} from './usePullDown';

export interface GeneralModalProps {
  visible: boolean;
  /** Every way of closing calls this; the dialog goes away when `visible` turns false. */
  onClose: () => void;
  /** What the cancel button does, where giving up is more than closing. */
  onCancel?: () => void;
  /** "confirm" shows no `formContent`. */
  type?: 'form' | 'confirm';
  title?: string;
  /** What a screen reader calls the dialog, where the content brings the title. */
  label?: string;
  titleCenter?: boolean;
  titleColor?: ColorValue;
  description?: ReactNode;
  formContent?: ReactNode;
  confirmText?: string;
  /** Never closes the dialog by itself. The button rests until a promise that comes back has settled. */
  onConfirm?: () => unknown;
  cancelText?: string;
  confirmDisabled?: boolean;
  cancelDisabled?: boolean;
  confirmButtonColor?: ColorValue | null;
  confirmTextColor?: ColorValue | null;
  confirmBorderColor?: ColorValue | null;
  cancelButtonColor?: ColorValue | null;
  cancelButtonTextColor?: ColorValue | null;
  cancelButtonBorderColor?: ColorValue | null;
  /** One wide confirm button, and a close button beside the title. */
  singleButton?: boolean;
  showButton?: boolean;
  /** A sheet at the bottom edge instead of a centred card. */
  fromBottom?: boolean;
  animationType?: 'none' | 'slide' | 'fade';
  width?: DimensionValue;
  maxWidth?: DimensionValue;
  maxHeight?: DimensionValue;
  height?: DimensionValue;
  /** Below the content; 0 takes away all inner spacing. */
  contentPadding?: number;
  glass?: boolean;
  /** For content that scrolls: a tap on it leaves the keyboard open. */
  disableContentTouchDismiss?: boolean;
  /** False: only its buttons close it. A sheet that is pulled down springs back. */
  closable?: boolean;
}

/** Around a centred card. */
const CLEARANCE = 20;
/** A long name in a question wraps, instead of drawing the card out over the window. */
const LONGEST_QUESTION_LINE = 520;

/** The app's one dialog: a centred card, or a sheet that can be pulled down. */
export function GeneralModal(props: GeneralModalProps) {
  const {visible, onClose, closable = true, fromBottom = false, animationType = 'fade'} = props;
  return (
    <ModalLayer
      visible={visible}
      animationType={fromBottom ? 'slide' : animationType}
      label={props.label ?? props.title}
      onRequestClose={closable ? () => onClose() : undefined}
    >
      <Dialog {...props} />
    </ModalLayer>
  );
}

function Dialog({
  onClose,
  closable = true,
  fromBottom = false,
  glass = false,
  contentPadding = 24,
  width,
  maxWidth,
  maxHeight,
  height,
  disableContentTouchDismiss = false,
  ...content
}: Omit<GeneralModalProps, 'visible'>) {
  const {Colors} = useThemeContext();
  const isCompact = useIsCompact();
  const {top, bottom} = useInsets();
  const {offset, handlers} = usePullDown(closable ? onClose : undefined, useLayerPhase() === 'leaving');

  const size: ViewStyle = fromBottom
    ? {width: '100%', maxHeight: '90%', height, paddingBottom: bottom}
    : {
        width,
        minWidth: isCompact ? '90%' : width === undefined ? 420 : undefined,
        maxWidth: maxWidth ?? (!content.formContent && !isCompact ? LONGEST_QUESTION_LINE : '95%'),
        maxHeight: maxHeight ?? '100%',
        height,
      };
  // The same above and below, so that the card stays in the middle of the screen.
  const clearOfBars = {paddingVertical: Math.max(CLEARANCE, top, bottom)};

  return (
    // It sets its own lower spacing over whatever its style says, so the arrangement has a view to itself.
    <KeyboardAvoidingView behavior="padding" style={[styles.backdrop, {backgroundColor: Colors.BG_MODAL}]}>
      <View style={[styles.stage, fromBottom ? styles.atBottom : [styles.inMiddle, clearOfBars]]}>
        {closable && <Backdrop testID="modal-backdrop" onPress={onClose} />}
        <Animated.View
          style={[
            styles.card,
            fromBottom && styles.sheet,
            size,
            // Android's own shadow would show through glass.
            glass
              ? [FROSTED_GLASS, {backgroundColor: Colors.GLASS_1}]
              : {backgroundColor: Colors.BG_1, elevation: 5},
            {transform: [{translateY: offset}]},
          ]}
        >
          {fromBottom && <SheetHandle handlers={handlers} color={Colors.TEXT_3} />}
          <View
            {...(!disableContentTouchDismiss && putsKeyboardAway)}
            style={[
              styles.column,
              contentPadding > 0 && {
                paddingHorizontal: 16,
                paddingTop: fromBottom ? 0 : 24,
                paddingBottom: contentPadding,
              },
            ]}
          >
            <DialogContent {...content} onClose={onClose} />
          </View>
        </Animated.View>
      </View>
    </KeyboardAvoidingView>
  );
}

function DialogContent({
  onClose,
  onCancel = onClose,
  type = 'form',
  title,
  titleCenter = false,
  titleColor,
  description,
  formContent,
  confirmText = '确认',
  onConfirm,
  cancelText = '取消',
  confirmDisabled = false,
  cancelDisabled = false,
  confirmButtonColor,
  confirmTextColor,
  confirmBorderColor,
  cancelButtonColor,
  cancelButtonTextColor,
  cancelButtonBorderColor,
  singleButton = false,
  showButton = true,
}: Omit<GeneralModalProps, 'visible'>) {
  const {Colors} = useThemeContext();
  const [isWorking, runAlone] = useOneAtATime();
  const confirmButton = {
    text: confirmText,
    backgroundColor: confirmButtonColor ?? Colors.BRAND_1,
    textColor: confirmTextColor ?? palette.white,
    borderColor: confirmBorderColor ?? 'transparent',
    disabled: confirmDisabled || isWorking,
    paddingVertical: 12,
    onPress: () => runAlone(() => onConfirm?.()),
  };
  return (
    <>
      {!!title && (
        <View style={styles.titleRow}>
          <View style={titleCenter && singleButton && styles.closeSpace} />
          <Text
            role="heading"
            style={[styles.title, {color: titleColor ?? Colors.TEXT_1}, titleCenter && styles.centeredTitle]}
          >
            {title}
          </Text>
          {singleButton && (
            <IconButton
              size={ms(24)}
              aria-label="关闭"
              hitSlop={10}
              onPress={() => onClose()}
              style={[styles.close, {backgroundColor: Colors.BG_3}]}
            >
              <X size={ms(16)} color={Colors.TEXT_1} strokeWidth={2} />
            </IconButton>
          )}
        </View>
      )}
      {!!description && (
        <Text {...EVEN_LINES} style={[styles.description, {color: Colors.TEXT_2}]}>
          {description}
        </Text>
      )}
      {type === 'form' &&
        !!formContent &&
        (showButton ? (
          // Over an open keyboard it may have less room than it needs, and the buttons stay.
          <ScrollView
            keyboardShouldPersistTaps="handled"
            style={styles.scroller}
            contentContainerStyle={styles.scrolled}
          >
            {formContent}
          </ScrollView>
        ) : (
          <View style={styles.form}>{formContent}</View>
        ))}
      {showButton && (
        <View style={styles.buttons}>
          {singleButton ? (
            <NextStepButton {...confirmButton} flex />
          ) : (
            <>
              <NextStepButton
                text={cancelText}
                disabled={cancelDisabled}
                backgroundColor={cancelButtonColor ?? palette.white}
                textColor={cancelButtonTextColor ?? Colors.TEXT_1}
                borderColor={cancelButtonBorderColor ?? Colors.BORDER_1}
                borderRadius={8}
                paddingVertical={12}
                onPress={() => onCancel()}
              />
              <NextStepButton {...confirmButton} borderRadius={8} />
            </>
          )}
        </View>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  backdrop: {flex: 1},
  stage: {flex: 1, alignItems: 'center'},
  inMiddle: {justifyContent: 'center', paddingHorizontal: CLEARANCE},
  atBottom: {justifyContent: 'flex-end'},
  card: {
    borderRadius: 12,
    overflow: 'hidden',
    shadowColor: '#000',
    shadowOffset: {width: 0, height: 2},
    shadowOpacity: 0.25,
    shadowRadius: 8,
  },
  sheet: {
    borderTopLeftRadius: 20,
    borderTopRightRadius: 20,
    borderBottomLeftRadius: 0,
    borderBottomRightRadius: 0,
  },
  column: {gap: 12, flexGrow: 1, flexShrink: 1},
  titleRow: {flexDirection: 'row', justifyContent: 'space-between', alignItems: 'center'},
  closeSpace: {width: ms(24), height: ms(24)},
  title: {flex: 1, fontSize: ms(16), lineHeight: ms(24), fontWeight: '700'},
  centeredTitle: {textAlign: 'center'},
  close: {padding: ms(4)},
  description: {fontSize: 14, lineHeight: 20},
  form: {width: '100%', flexGrow: 1, flexShrink: 1},
  // Room for the ring around a focused field, which the scroller would cut off.
  scroller: {margin: -2},
  scrolled: {padding: 2},
  buttons: {
    flexDirection: 'row',
    width: '100%',
    justifyContent: 'flex-end',
    alignItems: 'center',
    gap: 8,
  },
});
