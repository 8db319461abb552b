import {StyleSheet, Text, View} from 'react-native';
import {countCompaniesOfList, phaseOfList} from '@/messages/cards/companiesPerList';
import {useCustomerContext} from '@/state/customers/CustomerProvider';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {IconButton} from '@/ui/controls/IconButton';
import {Building04} from '@/ui/icons';
import {ms, palette} from '@/ui/tokens';
import {chatCardIdOf} from './openChat';

/** Leads from a chat to the companies that the assistant found in it; nothing for a chat without any list. */
export function ProspectListButton({onPress}: {onPress: (chatCardId: number) => void}) {
  const {Colors} = useThemeContext();
  const chatCardId = useNavigationContext(chatCardIdOf);
  const count = useCustomerContext(customers =>
    chatCardId === undefined || phaseOfList(customers, chatCardId) !== 'read'
      ? 0
      : countCompaniesOfList(customers.companies, chatCardId),
  );
  if (chatCardId === undefined) return null;
  return (
    <IconButton size={40} aria-label="打开潜客列表" hitSlop={4} onPress={() => onPress(chatCardId)}>
      <Building04 size={ms(24)} color={Colors.TEXT_1} />
      {count > 0 && (
        <View style={[styles.badge, {backgroundColor: Colors.BRAND_1}]}>
          <Text style={[styles.count, count > 9 && styles.longCount]}>{count > 99 ? '99+' : count}</Text>
        </View>
      )}
    </IconButton>
  );
}

const styles = StyleSheet.create({
  badge: {
    position: 'absolute',
    right: 0,
    bottom: 0,
    minWidth: 18,
    height: 18,
    paddingHorizontal: 2,
    borderRadius: 9,
    borderWidth: 1,
    borderColor: palette.white,
    alignItems: 'center',
    justifyContent: 'center',
  },
  count: {fontSize: 12, lineHeight: 14, color: palette.white, fontVariant: ['tabular-nums']},
  longCount: {fontSize: 10},
});
