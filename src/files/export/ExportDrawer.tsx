import type {LucideIcon} from 'lucide-react-native';
import FileDown from 'lucide-react-native/icons/file-down';
import FileText from 'lucide-react-native/icons/file-text';
import {Animated, Pressable, StyleSheet, Text, View, type GestureResponderHandlers} from 'react-native';
import type {DocumentFormat} from '@/api/files';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {ModalLayer} from '@/ui/layers/ModalLayer';
import {SheetHandle, usePullDown} from '@/ui/layers/SheetHandle';
import {font, ms} from '@/ui/tokens';
import {useInsets} from '@/ui/useInsets';
import {useOpenness} from '@/ui/useOpenness';

const HIDDEN_BY = 300;
const SLIDE_OUT_MS = 250;

const FORMATS: readonly {format: DocumentFormat; label: string; icon: LucideIcon}[] = [
  {format: 'pdf', label: '保存为 PDF', icon: FileDown},
  {format: 'docx', label: '保存为 Word 文档', icon: FileText},
];

interface ExportDrawerProps {
  isOpen: boolean;
  onClose: () => void;
  onExport: (format: DocumentFormat) => void;
}

/** Lets the user choose the document that a report becomes. */
export function ExportDrawer({isOpen, onClose, onExport}: ExportDrawerProps) {
  const {openness, isPresent} = useOpenness(isOpen, {closeMs: SLIDE_OUT_MS});
  const {offset, handlers} = usePullDown(onClose, !isOpen);

  return (
    <ModalLayer visible={isPresent} animationType="none" onRequestClose={onClose}>
      <Animated.View style={[styles.layer, {opacity: openness}]}>
        <Pressable aria-label="关闭" role="button" style={styles.beside} onPress={onClose} />
      </Animated.View>
      <Animated.View
        style={[
          styles.bottom,
          {
            transform: [
              {translateY: openness.interpolate({inputRange: [0, 1], outputRange: [HIDDEN_BY, 0]})},
              {translateY: offset},
            ],
          },
        ]}
      >
        <Formats
          handlers={handlers}
          onChoose={format => {
            onClose();
            onExport(format);
          }}
        />
      </Animated.View>
    </ModalLayer>
  );
}

interface FormatsProps {
  /** Of the bar by which the drawer is pulled down. */
  handlers: GestureResponderHandlers;
  onChoose: (format: DocumentFormat) => void;
}

function Formats({handlers, onChoose}: FormatsProps) {
  const {Colors} = useThemeContext();
  const {bottom} = useInsets();
  return (
    <View style={[styles.drawer, {backgroundColor: Colors.BG_1, paddingBottom: Math.max(bottom, 16)}]}>
      <SheetHandle handlers={handlers} color={Colors.TEXT_3} style={styles.handle} />
      {FORMATS.map(({format, label, icon: FormatIcon}) => (
        <GeneralPressable
          key={format}
          onPress={() => onChoose(format)}
          style={[styles.item, {borderColor: Colors.BORDER_1}]}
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
  drawer: {borderTopLeftRadius: 20, borderTopRightRadius: 20},
  handle: {paddingBottom: 8},
  item: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: ms(12),
    minHeight: ms(56),
    paddingHorizontal: ms(20),
    borderBottomWidth: 1,
  },
  label: {flex: 1, fontSize: font.base, lineHeight: ms(22)},
});
