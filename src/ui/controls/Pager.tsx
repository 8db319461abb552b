import {StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '../ColorThemeProvider';
import {GeneralPressable} from '../GeneralPressable';

interface PagerProps {
  /** From 1. */
  page: number;
  total: number;
  pageSize: number;
  onTurn: (page: number) => void;
}

/** Such as "11-20 / 34". */
export function getPageRangeText(total: number, page: number, pageSize: number): string {
  return `${(page - 1) * pageSize + 1}-${Math.min(page * pageSize, total)} / ${total}`;
}

/** Turns the pages of a short list. Draws nothing while there is only one. */
export function Pager({page, total, pageSize, onTurn}: PagerProps) {
  const {Colors} = useThemeContext();
  if (total <= pageSize) return null;
  return (
    <View style={styles.pager}>
      <PageButton text="上一页" disabled={page <= 1} onPress={() => onTurn(page - 1)} />
      <Text style={[styles.range, {color: Colors.TEXT_2}]}>{getPageRangeText(total, page, pageSize)}</Text>
      <PageButton text="下一页" disabled={page * pageSize >= total} onPress={() => onTurn(page + 1)} />
    </View>
  );
}

function PageButton({text, disabled, onPress}: {text: string; disabled: boolean; onPress: () => void}) {
  const {Colors} = useThemeContext();
  return (
    <GeneralPressable
      hoverType="opacity"
      disabled={disabled}
      hitSlop={4}
      onPress={onPress}
      style={[styles.button, {borderColor: Colors.BORDER_1}]}
    >
      <Text style={[styles.text, {color: disabled ? Colors.TEXT_2 : Colors.TEXT_1}]}>{text}</Text>
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  pager: {flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 16, marginTop: 4},
  text: {fontSize: 13, lineHeight: 19},
  range: {fontSize: 13, lineHeight: 19, minWidth: 88, textAlign: 'center', fontVariant: ['tabular-nums']},
  button: {
    alignItems: 'center',
    justifyContent: 'center',
    minHeight: 36,
    paddingHorizontal: 14,
    borderWidth: 1,
    borderRadius: 18,
  },
});
