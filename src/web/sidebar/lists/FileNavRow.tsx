import Trash2 from 'lucide-react-native/icons/trash';
import {memo, useEffect, useState, type SyntheticEvent} from 'react';
import {Image, StyleSheet, Text, View} from 'react-native';
import {isTouchScreen} from '@/device/input/touchScreen';
import {getLocalImageSource} from '@/core/images';
import {FileOrigin} from '@/files/list/FileOrigin';
import {getFileIcon, iconKeyOf} from '@/state/workspace/files/fileIcon';
import type {FileItem} from '@/state/workspace/types';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {Menu, POPOVER_PANEL, RowMenuEntry} from '@/ui/layers/Menu';
import {AnchoredPopover} from './AnchoredPopover';

export const FILE_ROW_HEIGHT = 54;
const WHOLE_ROW = {top: 0, right: 0, height: FILE_ROW_HEIGHT};
/** A pointer that only crosses the list raises no tips. */
const TIP_DELAY_MS = 400;

export interface FileRowActions {
  select(file: FileItem): void;
  showMenuOf(fileId: number | undefined): void;
  remove(file: FileItem): void;
}

interface FileNavRowProps {
  file: FileItem;
  isSelected: boolean;
  isMenuOpen: boolean;
  actions: FileRowActions;
}

export const FileNavRow = memo(function FileNavRow({file, isSelected, isMenuOpen, actions}: FileNavRowProps) {
  const {Colors} = useThemeContext();
  const [isHovered, setIsHovered] = useState(false);
  const isTouched = isTouchScreen();
  const name = file.meta.file_name || `文件 ${file.id}`;

  // The keyboard's menu key raises this too.
  const onContextMenu = (event: SyntheticEvent) => {
    event.preventDefault();
    event.stopPropagation();
    actions.showMenuOf(file.id);
  };

  return (
    <View role="listitem">
      <GeneralPressable
        aria-current={isSelected}
        hoverType="none"
        onPress={() => actions.select(file)}
        onHoverIn={() => setIsHovered(true)}
        onHoverOut={() => setIsHovered(false)}
        {...{onContextMenu}}
        // Not every browser takes a finger that rests for a secondary click. Some begin to mark the text.
        onLongPress={isTouched ? () => actions.showMenuOf(file.id) : undefined}
        style={[styles.row, isSelected && {backgroundColor: Colors.BRAND_10}]}
      >
        <Image source={getLocalImageSource(getFileIcon(iconKeyOf(file)))} style={styles.icon} />
        <View style={styles.texts}>
          <Text numberOfLines={1} selectable={!isTouched} style={[styles.name, {color: Colors.TEXT_1}]}>
            {name}
          </Text>
          <FileOrigin file={file} selectable={!isTouched} style={styles.origin} />
        </View>
      </GeneralPressable>
      {isHovered && !isMenuOpen && <NameTip name={name} />}
      <AnchoredPopover
        visible={isMenuOpen}
        anchor={WHOLE_ROW}
        placement="bottom-end"
        offset={-25}
        onOpenChange={() => actions.showMenuOf(undefined)}
        contentStyle={styles.menu}
        content={
          <Menu>
            <RowMenuEntry
              icon={Trash2}
              label="删除"
              color="rgba(255, 63, 63, 1)"
              hoverType="opacity"
              onPress={() => actions.remove(file)}
            />
          </Menu>
        }
      />
    </View>
  );
});

function NameTip({name}: {name: string}) {
  const {Colors} = useThemeContext();
  const [isDue, setIsDue] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setIsDue(true), TIP_DELAY_MS);
    return () => clearTimeout(timer);
  }, []);
  return (
    <AnchoredPopover
      isPassive
      visible={isDue}
      onOpenChange={setIsDue}
      anchor={WHOLE_ROW}
      placement="top"
      offset={0}
      contentStyle={[styles.tip, {backgroundColor: Colors.BG_3}]}
      content={
        <Text role="tooltip" numberOfLines={1} style={[styles.tipText, {color: Colors.TEXT_1}]}>
          {name}
        </Text>
      }
    />
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    height: FILE_ROW_HEIGHT,
    paddingLeft: 4,
    paddingRight: 10,
    borderRadius: 10,
  },
  icon: {width: 36, height: 36},
  texts: {flex: 1, gap: 1},
  // The name has a tip of its own, and needs no second one from the browser.
  name: {fontSize: 14, lineHeight: 20, fontWeight: '500', textAlign: 'left', pointerEvents: 'none'},
  origin: {fontSize: 12, lineHeight: 17},
  menu: {...POPOVER_PANEL, width: 128},
  tip: {
    maxWidth: '90%',
    paddingVertical: 5,
    paddingHorizontal: 10,
    borderRadius: 8,
    boxShadow: '0 2px 8px rgba(15, 17, 21, 0.12)',
    pointerEvents: 'none',
  },
  tipText: {fontSize: 13, lineHeight: 18},
});
