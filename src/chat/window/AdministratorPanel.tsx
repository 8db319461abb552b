import {useEffect, useState} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {send} from '@/api/send';
import {isSameId} from '@/core/ids';
import {takeAnswer} from '@/core/questions';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';

/** What somebody wrote when asking for access to the service. */
interface Registration {
  id: number;
  user_id: string;
  invitation_code_name?: string | null;
  usage_purpose?: string | null;
}

/** Tells a platform administrator how the open chat's owner came to the service. */
export function AdministratorPanel() {
  const {Colors} = useThemeContext();
  const chatId = useNavigationContext(workspace => workspace.selectedConversationId);
  const ownerId = useNavigationContext(workspace => workspace.selectedConversation?.user_id);
  const [registration, setRegistration] = useState<Registration>();

  useEffect(() => {
    if (!ownerId) return;
    const request = send<{items?: Registration[]}>({path: '/auth/registrations', query: {user_id: ownerId}});
    return takeAnswer(request, ({status, data}) => {
      if (status === 200 && data) setRegistration(data.items?.[0]);
    });
  }, [chatId, ownerId]);

  // Another chat is open by now, and its owner's has not come or there is none.
  if (!registration || !isSameId(registration.user_id, ownerId)) return null;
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
