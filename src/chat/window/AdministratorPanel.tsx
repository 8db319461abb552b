import {StyleSheet, Text, View} from 'react-native';
import {send} from '@/api/send';
import {useAnswer} from '@/core/useAnswer';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';

/** What somebody wrote when asking for access to the service. */
interface Registration {
  id: number;
  user_id: string;
  invitation_code_name?: string | null;
  usage_purpose?: string | null;
}

async function readRegistration(userId: string): Promise<Registration | undefined> {
  const {data} = await send<{items?: Registration[]}>({
    path: '/auth/registrations',
    query: {user_id: userId},
  });
  return data?.items?.[0];
}

/** Tells a platform administrator how the open chat's owner came to the service. */
export function AdministratorPanel() {
  const {Colors} = useThemeContext();
  const ownerId = useNavigationContext(workspace => workspace.selectedConversation?.user_id);
  const {data: registration} = useAnswer(ownerId, ownerId ? () => readRegistration(ownerId) : undefined);
  if (!registration) return null;

  const lines = [
    `Registration id: ${registration.id}`,
    `User id: ${registration.user_id}`,
    `邀请码: ${registration.invitation_code_name ?? ''}`,
    `使用目的: ${registration.usage_purpose ?? ''}`,
  ];
  return (
    <View style={[styles.card, {backgroundColor: Colors.GLASS_1}]}>
      {lines.map(line => (
        <Text key={line} selectable style={[styles.line, {color: Colors.TEXT_1}]}>
          {line}
        </Text>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  card: {marginHorizontal: 16, padding: 16, gap: 8, borderRadius: 8},
  line: {fontSize: 14, lineHeight: 20, fontWeight: '500'},
});
