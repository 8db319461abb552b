import {StyleSheet, Text, View} from 'react-native';
import {useCompanyCount} from '@/messages/cards/useCompanyCount';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {IconButton} from '@/ui/controls/IconButton';
import {Building04} from '@/ui/icons';
import {ms, palette} from '@/ui/tokens';
import {chatCardIdOf} from './openChat';

interface ProspectListButtonProps {
  onPress: (chatCardId: number) => void;
}

/** Leads from a chat to the companies that the assistant found in it; nothing for a chat without any list. */
export function ProspectListButton({onPress}: ProspectListButtonProps) {
  const chatCardId = useNavigationContext(chatCardIdOf);
  return chatCardId === undefined ? null : <ListButton chatCardId={chatCardId} onPress={onPress} />;
}

function ListButton({chatCardId, onPress}: ProspectListButtonProps & {chatCardId: number}) {
  const {Colors} = useThemeContext();
  const {count, phase} = useCompanyCount(chatCardId);
  return (
    <IconButton size={40} aria-label="打开潜客列表" hitSlop={4} onPress={() => onPress(chatCardId)}>
      <Building04 size={ms(24)} color={Colors.TEXT_1} />
      {count > 0 && phase === 'read' && (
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
