import {memo} from 'react';
import {Image, StyleSheet, Text, View} from 'react-native';
import {getLocalImageSource} from '@/core/images';
import {iconKeyOf} from '@/state/workspace/files/fileIcon';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {SwipeableItem} from '@/ui/controls/SwipeableItem';
import {font, ms, palette} from '@/ui/tokens';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import type {FileItem} from '@/state/workspace/types';
import {FileOrigin} from './FileOrigin';

interface FileRowProps {
  file: FileItem;
  onOpen: (file: FileItem) => void;
  onDelete: (file: FileItem) => void;
  /** The row was swiped open; the function closes it again. */
  onSwiped: (file: FileItem, close: () => void) => void;
  onGestureLock: (isLocked: boolean) => void;
}

const DELETE = {name: 'delete', label: '删除'};

/** One file of the list. A swipe to the left uncovers its deletion. */
export const FileRow = memo(function FileRow({
  file,
  onOpen,
  onDelete,
  onSwiped,
  onGestureLock,
}: FileRowProps) {
  const {Colors} = useThemeContext();
  const getFileIcon = useNavigationContext(workspace => workspace.getFileIcon);
  // The platform's staff read what was made for others.
  const isStaff = useNavigationContext(workspace => workspace.isAdmin);
  const askToDelete = () => onDelete(file);

  const row = (
    <GeneralPressable
      onPress={() => onOpen(file)}
      // Screen readers offer the deletion without a swipe.
      accessibilityActions={isStaff ? undefined : [DELETE]}
      onAccessibilityAction={askToDelete}
      hoverType="none"
      hoverStyle={{backgroundColor: Colors.BG_HOVER}}
      style={[styles.row, {backgroundColor: Colors.BG_1}]}
    >
      <Image source={getLocalImageSource(getFileIcon(iconKeyOf(file)))} style={styles.icon} />
      <View style={styles.texts}>
        <Text numberOfLines={1} ellipsizeMode="middle" style={[styles.name, {color: Colors.TEXT_1}]}>
          {file.meta.file_name || '未知文件'}
        </Text>
        <FileOrigin file={file} style={styles.source} />
      </View>
    </GeneralPressable>
  );
  if (isStaff) return row;
  return (
    <SwipeableItem
      gestureThreshold={15}
      onOpen={close => onSwiped(file, close)}
      onGestureLock={onGestureLock}
      rightActionConfigs={[
        {label: DELETE.label, backgroundColor: '#FF3F3F', textColor: palette.white, onPress: askToDelete},
      ]}
    >
      {row}
    </SwipeableItem>
  );
});

const styles = StyleSheet.create({
  row: {flexDirection: 'row', alignItems: 'center', gap: ms(12), height: ms(72), paddingHorizontal: ms(16)},
  // The glyph stands in line with the text above: a sixth of the picture is empty at each side.
  icon: {width: ms(48), height: ms(48), marginHorizontal: ms(-8)},
  texts: {flex: 1, minWidth: 0, gap: ms(4)},
  name: {fontSize: font.base, lineHeight: ms(22), fontWeight: '500', textAlign: 'left'},
  source: {fontSize: font.xs, lineHeight: ms(18)},
});
