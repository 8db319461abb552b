import Link2 from 'lucide-react-native/icons/link-horizontal';
import {StyleSheet, Text, View} from 'react-native';
import type {SharingGroup} from '@/api/sharing';
import {parseServerTime, twoDigits} from '@/core/time';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {Copy, TrashEmpty} from '@/ui/icons';
import {RoundButton} from './RoundButton';

/** Links that begin with the same message have one name, so the time tells them apart. Empty for one that cannot be read. */
export function sharedOn({created_at: createdAt}: SharingGroup): string {
  const date = createdAt ? parseServerTime(createdAt) : undefined;
  if (!date || Number.isNaN(date.getTime())) return '';
  const day = `${date.getFullYear()}年${date.getMonth() + 1}月${date.getDate()}日`;
  return `共享于 ${day} ${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}`;
}

export const linkName = ({name}: SharingGroup): string => name || 'Untitled sharing';

interface ShareLinkRowProps {
  link: SharingGroup;
  /** The date has room beside the name. */
  isWide: boolean;
  onOpen: (link: SharingGroup) => void;
  onCopy: (link: SharingGroup) => void;
  onDelete: (link: SharingGroup) => void;
}

/** One share link: a press opens it. */
export function ShareLinkRow({link, isWide, onOpen, onCopy, onDelete}: ShareLinkRowProps) {
  const {Colors} = useThemeContext();
  const date = sharedOn(link);
  const dateText = date !== '' && (
    <Text numberOfLines={1} style={[styles.date, {color: Colors.TEXT_2}]}>
      {date}
    </Text>
  );
  return (
    <View style={[styles.row, {borderColor: Colors.BORDER_1}]}>
      <View style={styles.line}>
        <GeneralPressable hoverType="opacity" onPress={() => onOpen(link)} style={styles.open}>
          {isWide && (
            <View style={[styles.sign, {backgroundColor: Colors.BG_3}]}>
              <Link2 size={16} color={Colors.TEXT_1} />
            </View>
          )}
          <Text numberOfLines={1} style={[styles.name, {color: Colors.TEXT_1}]}>
            {linkName(link)}
          </Text>
        </GeneralPressable>
        {isWide && dateText}
        <RoundButton label="复制链接" onPress={() => onCopy(link)}>
          <Copy size={18} color={Colors.TEXT_1} />
        </RoundButton>
        <RoundButton label="删除链接" onPress={() => onDelete(link)}>
          <TrashEmpty size={18} color={Colors.RED_DARK} />
        </RoundButton>
      </View>
      {!isWide && dateText}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {paddingVertical: 8, borderBottomWidth: 1},
  line: {flexDirection: 'row', alignItems: 'center', gap: 16},
  open: {flex: 1, minWidth: 0, minHeight: 36, flexDirection: 'row', alignItems: 'center', gap: 8},
  sign: {width: 28, height: 28, borderRadius: 14, alignItems: 'center', justifyContent: 'center'},
  name: {flex: 1, minWidth: 0, fontSize: 16, lineHeight: 22, fontWeight: '500', textAlign: 'left'},
  date: {fontSize: 13, lineHeight: 19},
});
