import Bookmark from 'lucide-react-native/icons/bookmark';
import FileDown from 'lucide-react-native/icons/file-down';
import {useState, type ReactNode} from 'react';
import {Image, StyleSheet, Text, View} from 'react-native';
import {getLocalImageSource} from '@/core/images';
import type {FileItem} from '@/state/workspace/types';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPopover} from '@/ui/layers/GeneralPopover';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {Menu, POPOVER_PANEL, RowMenuEntry} from '@/ui/layers/Menu';
import {palette} from '@/ui/tokens';
import type {FileExports} from '../export/useFileExport';
import {useFileFavorite} from './useFileFavorite';

interface FileToolbarProps {
  file: FileItem;
  isOwn: boolean;
  onOpenChat: () => void;
  /** Absent while there is nothing to export. */
  fileExports?: FileExports;
}

/** The tools above a file in a wide window. */
export function FileToolbar({file, isOwn, onOpenChat, fileExports}: FileToolbarProps) {
  const {Colors} = useThemeContext();
  return (
    <View style={[styles.bar, {borderColor: Colors.BORDER_1}]}>
      <Tool icon={picture('icon/message_bubbles.png')} label="查看原对话" onPress={onOpenChat} />
      {isOwn && <FavoriteTool key={file.id} file={file} />}
      {fileExports && <ExportTool {...fileExports} />}
    </View>
  );
}

const picture = (path: string) => <Image source={getLocalImageSource(path)} style={styles.picture} />;

function FavoriteTool({file}: {file: FileItem}) {
  const {Colors} = useThemeContext();
  const {isBusy, handleFavorite} = useFileFavorite(file);
  const isFavorite = Boolean(file.favorite_item_id);
  return (
    <Tool
      icon={
        <Bookmark
          size={20}
          strokeWidth={1.5}
          color={isFavorite ? palette.white : Colors.TEXT_1}
          fill={isFavorite ? palette.white : 'none'}
        />
      }
      label={isFavorite ? '取消收藏' : '收藏'}
      isFilled={isFavorite}
      isBusy={isBusy}
      onPress={() => void handleFavorite()}
    />
  );
}

function ExportTool({handleExportAsPDF, handleExportAsDoc}: FileExports) {
  const [isOpen, setIsOpen] = useState(false);
  const entries = [
    {label: '保存为 PDF', onExport: handleExportAsPDF},
    {label: '保存为 Doc', onExport: handleExportAsDoc},
  ];
  return (
    <GeneralPopover
      visible={isOpen}
      onOpenChange={setIsOpen}
      placement="left"
      hasArrow
      safeMargin={4}
      contentStyle={POPOVER_PANEL}
      content={
        <Menu>
          {entries.map(({label, onExport}) => (
            <RowMenuEntry
              key={label}
              icon={FileDown}
              label={label}
              onPress={() => {
                setIsOpen(false);
                onExport();
              }}
            />
          ))}
        </Menu>
      }
    >
      <Tool
        icon={picture('icon/export.png')}
        label="导出为..."
        isExpanded={isOpen}
        onPress={() => setIsOpen(true)}
      />
    </GeneralPopover>
  );
}

interface ToolProps {
  icon: ReactNode;
  label: string;
  isFilled?: boolean;
  isExpanded?: boolean;
  isBusy?: boolean;
  onPress: () => void;
}

function Tool({icon, label, isFilled = false, isExpanded, isBusy, onPress}: ToolProps) {
  const {Colors} = useThemeContext();
  return (
    <GeneralPressable
      aria-expanded={isExpanded}
      aria-busy={isBusy}
      disabled={isBusy}
      disabledOpecity={0.6}
      hoverType="opacity"
      onPress={onPress}
      style={[
        styles.tool,
        isFilled
          ? {backgroundColor: Colors.BRAND_1, borderColor: Colors.BRAND_1}
          : {borderColor: Colors.BORDER_1},
      ]}
    >
      {icon}
      <Text style={[styles.label, {color: isFilled ? palette.white : Colors.TEXT_1}]}>{label}</Text>
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  bar: {
    height: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-end',
    gap: 8,
    paddingHorizontal: 16,
    borderBottomWidth: 1,
  },
  tool: {
    height: 32,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 10,
    borderWidth: 1,
    borderRadius: 8,
  },
  picture: {width: 20, height: 20},
  label: {fontSize: 13, lineHeight: 18},
});
