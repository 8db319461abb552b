import FileDown from 'lucide-react-native/icons/file-down';
import FileText from 'lucide-react-native/icons/file-text';
import {Animated, Pressable, StyleSheet, Text, View, type GestureResponderHandlers} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {ModalLayer} from '@/ui/layers/ModalLayer';
import {SheetHandle} from '@/ui/layers/SheetHandle';
import {usePullDown} from '@/ui/layers/usePullDown';
import {font, ms} from '@/ui/tokens';
import {useInsets} from '@/ui/useInsets';
import {useOpenness} from '@/ui/useOpenness';
import type {FileExports} from './useFileExport';

const HIDDEN_BY = 300;
const SLIDE_OUT_MS = 250;

interface ExportDrawerProps extends FileExports {
  isOpen: boolean;
  onClose: () => void;
}

/** Lets the user choose the document that a report becomes. */
export function ExportDrawer({isOpen, onClose, ...fileExports}: ExportDrawerProps) {
  const {openness, isPresent} = useOpenness(isOpen, {closeMs: SLIDE_OUT_MS, isNative: true});
  const {offset, handlers} = usePullDown(onClose, !isOpen);

  return (
    <ModalLayer visible={isPresent} animationType="none" label="导出为" onRequestClose={onClose}>
      <Animated.View style={[styles.layer, {opacity: openness}]}>
        <Pressable aria-label="关闭" role="button" style={styles.beside} onPress={onClose} />
      </Animated.View>
      <Animated.View
        style={[
          styles.bottom,
          !isOpen && styles.leaving,
          {
            transform: [
              {translateY: openness.interpolate({inputRange: [0, 1], outputRange: [HIDDEN_BY, 0]})},
            ],
          },
        ]}
      >
        <Animated.View style={{transform: [{translateY: offset}]}}>
          <Formats handlers={handlers} onChosen={onClose} {...fileExports} />
        </Animated.View>
      </Animated.View>
    </ModalLayer>
  );
}

interface FormatsProps extends FileExports {
  /** Of the bar by which the drawer is pulled down. */
  handlers: GestureResponderHandlers;
  onChosen: () => void;
}

function Formats({handlers, onChosen, handleExportAsPDF, handleExportAsDoc}: FormatsProps) {
  const {Colors} = useThemeContext();
  const {bottom} = useInsets();
  const formats = [
    {label: '保存为 PDF', icon: FileDown, onExport: handleExportAsPDF},
    {label: '保存为 Word 文档', icon: FileText, onExport: handleExportAsDoc},
  ];
  return (
    <View style={[styles.drawer, {backgroundColor: Colors.BG_1, paddingBottom: Math.max(bottom, 16)}]}>
      <SheetHandle handlers={handlers} color={Colors.TEXT_3} style={styles.handle} />
      {formats.map(({label, icon: FormatIcon, onExport}, place) => (
        <GeneralPressable
          key={label}
          onPress={() => {
            onChosen();
            onExport();
          }}
          style={[styles.item, {borderColor: Colors.BORDER_1}, place > 0 && styles.next]}
        >
          <FormatIcon size={ms(22)} color={Colors.TEXT_1} strokeWidth={1.7} />
          <Text style={[styles.label, {color: Colors.TEXT_1}]}>{label}</Text>
        </GeneralPressable>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  layer: {...StyleSheet.absoluteFill, backgroundColor: 'rgba(0, 0, 0, 0.5)'},
  beside: {flex: 1, cursor: 'auto'},
  bottom: {position: 'absolute', left: 0, right: 0, bottom: 0},
  // The second press of a double one would export once more.
  leaving: {pointerEvents: 'none'},
  drawer: {borderTopLeftRadius: 20, borderTopRightRadius: 20},
  handle: {paddingBottom: 8},
  item: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: ms(12),
    minHeight: ms(56),
    paddingHorizontal: ms(20),
  },
  next: {borderTopWidth: 1},
  label: {flex: 1, fontSize: font.base, lineHeight: ms(22)},
});
