import ChevronDown from 'lucide-react-native/icons/chevron-down';
import {ActivityIndicator, StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralMobileHeader, TAB_HEADER_HEIGHT} from '@/ui/layout/GeneralMobileHeader';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {ms} from '@/ui/tokens';
import {PlusMenu} from './PlusMenu';

interface MailListHeaderProps {
  address?: string;
  isLoading: boolean;
  isChoosing: boolean;
  onTitlePress: () => void;
  onManage: () => void;
}

export function MailListHeader({
  address,
  isLoading,
  isChoosing,
  onTitlePress,
  onManage,
}: MailListHeaderProps) {
  const {Colors} = useThemeContext();
  const title = isLoading ? (
    <ActivityIndicator size="small" color={Colors.BRAND_1} />
  ) : (
    <>
      <Text style={[styles.title, {color: Colors.TEXT_1}]}>邮件</Text>
      <ChevronDown size={16} color={Colors.TEXT_1} />
    </>
  );
  return (
    <GeneralMobileHeader
      minHeight={TAB_HEADER_HEIGHT}
      customContent={
        <View style={styles.bar}>
          <View style={styles.side} />
          <GeneralPressable
            aria-label="切换邮箱"
            aria-expanded={isChoosing}
            hoverType="opacity"
            onPress={onTitlePress}
            style={styles.column}
          >
            <View style={styles.titleRow}>{title}</View>
            {!!address && (
              <Text numberOfLines={1} style={[styles.address, {color: Colors.TEXT_2}]}>
                {address}
              </Text>
            )}
          </GeneralPressable>
          <PlusMenu onManage={onManage} />
        </View>
      }
    />
  );
}

const styles = StyleSheet.create({
  bar: {flex: 1, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 8},
  side: {width: 32},
  column: {
    flexShrink: 1,
    alignItems: 'center',
    justifyContent: 'center',
    minHeight: 44,
    paddingHorizontal: 24,
  },
  titleRow: {flexDirection: 'row', alignItems: 'center', gap: 2, height: ms(24)},
  title: {fontSize: ms(18), lineHeight: ms(24), fontWeight: '600'},
  address: {maxWidth: '100%', fontSize: 11, lineHeight: 15, fontWeight: '600'},
});
