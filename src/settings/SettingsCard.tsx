import ChevronRight from 'lucide-react-native/icons/chevron-right';
import {Children, Fragment, type PropsWithChildren, type ReactNode} from 'react';
import {ActivityIndicator, StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {palette} from '@/ui/tokens';

/** Rows with a line between them. On a white ground the card needs an outline. */
export function SettingsCard({isOutlined = false, children}: PropsWithChildren<{isOutlined?: boolean}>) {
  const {Colors} = useThemeContext();
  return (
    <View style={[styles.card, isOutlined && {borderWidth: 1, borderColor: Colors.BORDER_1}]}>
      {Children.toArray(children).map((row, place) => (
        <Fragment key={place}>
          {place > 0 && <View style={[styles.line, {backgroundColor: Colors.BORDER_1}]} />}
          {row}
        </Fragment>
      ))}
    </View>
  );
}

interface SettingsRowProps {
  label: string;
  /** Stands right behind the label. */
  mark?: ReactNode;
  value?: string;
  /** A spinner stands in place of the value, and the row takes no press. */
  isWaiting?: boolean;
  /** Red, and without a chevron. */
  isDestructive?: boolean;
  onPress: () => void;
}

export function SettingsRow({label, mark, value, isWaiting, isDestructive, onPress}: SettingsRowProps) {
  const {Colors} = useThemeContext();
  return (
    <GeneralPressable
      onPress={onPress}
      disabled={isWaiting}
      disabledOpecity={1}
      aria-busy={isWaiting}
      style={styles.row}
    >
      <Text style={[styles.label, {color: isDestructive ? Colors.RED_DARK : Colors.TEXT_1}]}>{label}</Text>
      {mark}
      <View style={styles.end}>
        {isWaiting ? (
          <ActivityIndicator size="small" color={Colors.TEXT_3} />
        ) : (
          !!value && (
            <Text numberOfLines={1} style={[styles.value, {color: Colors.TEXT_2}]}>
              {value}
            </Text>
          )
        )}
      </View>
      {!isDestructive && <ChevronRight size={18} color={Colors.TEXT_3} />}
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  card: {borderRadius: 16, backgroundColor: palette.bg_1, overflow: 'hidden'},
  line: {height: StyleSheet.hairlineWidth, marginHorizontal: 16},
  // The ring of the keyboard's focus lies inside, where the card does not cut it off.
  row: {
    minHeight: 56,
    paddingHorizontal: 16,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    outlineOffset: -3,
  },
  label: {fontSize: 16, lineHeight: 22, fontWeight: '500'},
  end: {flex: 1, minWidth: 0, flexDirection: 'row', justifyContent: 'flex-end'},
  value: {flexShrink: 1, fontSize: 14, lineHeight: 20},
});
