import Ellipsis from 'lucide-react-native/icons/ellipsis';
import {useState, type ReactNode} from 'react';
import {ScrollView, StyleSheet, useWindowDimensions} from 'react-native';
import {useThemeContext} from '../ColorThemeProvider';
import {IconButton} from '../controls/IconButton';
import {GeneralPopover} from './GeneralPopover';

export const MORE_MENU_SIZE = 32;

interface MoreMenuProps {
  label: string;
  /** What holds now is among the entries. */
  isMarked?: boolean;
  children: (closeMenu: () => void) => ReactNode;
}

/** Three dots at the end of a row, which offer what does not fit into it. */
export function MoreMenu({label, isMarked = false, children}: MoreMenuProps) {
  const {Colors} = useThemeContext();
  const {height} = useWindowDimensions();
  const [isOpen, setIsOpen] = useState(false);
  return (
    <GeneralPopover
      visible={isOpen}
      onOpenChange={setIsOpen}
      contentStyle={[styles.menu, {backgroundColor: Colors.BG_1}]}
      content={
        <ScrollView style={{maxHeight: height * 0.6}} contentContainerStyle={styles.entries}>
          {children(() => setIsOpen(false))}
        </ScrollView>
      }
    >
      <IconButton
        size={MORE_MENU_SIZE}
        aria-label={label}
        aria-expanded={isOpen}
        onPress={() => setIsOpen(!isOpen)}
        style={[styles.dots, isMarked && {backgroundColor: Colors.BRAND_10}]}
      >
        <Ellipsis size={20} color={isMarked ? Colors.BRAND_1 : Colors.TEXT_1} />
      </IconButton>
    </GeneralPopover>
  );
}

const styles = StyleSheet.create({
  dots: {borderRadius: 8},
  menu: {borderRadius: 12, boxShadow: '0px 2px 12px 0px rgba(0,0,0,0.12)'},
  entries: {padding: 8, gap: 8, alignItems: 'flex-start'},
});
