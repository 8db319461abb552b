import Trash from 'lucide-react-native/icons/trash';
import {useState, type ReactNode} from 'react';
import {StyleSheet, View} from 'react-native';
import type {OrganizationMember} from '@/api/organizationRecords';
import {isAdminRole} from '@/state/org/memberDisplay';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {Line} from '../parts/Line';
import {RemoveMemberDialog, TransferDialog} from './confirmations';

interface MemberRightsProps {
  orgId: number;
  /** The page's row, by which the rights are judged. */
  listed: OrganizationMember;
  /** The newest record, which gives the name. */
  member: OrganizationMember;
  onDone: () => void;
}

/** What an administrator may do about another member. The backend has the last word. */
export function MemberRights({orgId, listed, member, onDone}: MemberRightsProps) {
  const {Colors} = useThemeContext();
  const viewerRole = useNavigationContext(({userInfo}) => userInfo?.org_role ?? undefined);
  const isViewer = useNavigationContext(({userInfo}) => userInfo?.user_id === listed.user_id);
  const [asked, setAsked] = useState<'transfer' | 'removal'>();
  if (!isAdminRole(viewerRole) || isViewer || listed.user_role === 'super_admin') return null;

  const dialog = {orgId, onDone, onClose: () => setAsked(undefined)};
  return (
    <View style={styles.section}>
      <Line isBold>权限</Line>
      {viewerRole === 'super_admin' && member.status === 'active' && (
        <RightCard
          title="移交管理员权限"
          text="移交后你的账号将会降级为普通成员，已设置的配额将会保留"
          color={Colors.YELLOW}
          borderColor="rgba(255, 203, 62, 0.4)"
          onPress={() => setAsked('transfer')}
        />
      )}
      <RightCard
        title="移除成员"
        text="从企业中永久移除，无法撤销"
        color={Colors.RED}
        borderColor="rgba(255, 0, 0, 0.16)"
        icon={<Trash size={18} color={Colors.RED} />}
        onPress={() => setAsked('removal')}
      />
      <TransferDialog {...dialog} member={asked === 'transfer' ? member : null} />
      <RemoveMemberDialog {...dialog} member={asked === 'removal' ? member : null} />
    </View>
  );
}

interface RightCardProps {
  title: string;
  text: string;
  color: string;
  borderColor: string;
  icon?: ReactNode;
  onPress: () => void;
}

function RightCard({title, text, color, borderColor, icon, onPress}: RightCardProps) {
  return (
    <GeneralPressable onPress={onPress} style={[styles.card, {borderColor}]}>
      <View style={styles.texts}>
        <Line isBold color={color}>
          {title}
        </Line>
        <Line size={12} isMuted>
          {text}
        </Line>
      </View>
      {icon}
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  section: {gap: 10},
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: 16,
    paddingVertical: 12,
    borderWidth: 1,
    borderRadius: 12,
  },
  texts: {flex: 1, gap: 2},
});
