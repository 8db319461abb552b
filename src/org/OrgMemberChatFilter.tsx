import ChevronDown from 'lucide-react-native/icons/chevron-down';
import X from 'lucide-react-native/icons/x';
import {useState} from 'react';
import {ScrollView, StyleSheet, Text, View} from 'react-native';
import type {OrganizationMember} from '@/api/organizationRecords';
import type {LoadPhase} from '@/core/loadPhase';
import {useShown} from '@/state/freshness/useShown';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPopover} from '@/ui/layers/GeneralPopover';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {getMemberDisplayName, getMemberInitial, type MemberNames} from '@/state/org/memberDisplay';
import {EmptyState} from '@/ui/states/EmptyState';
import {Avatar} from '@/ui/pictures/Avatar';
import {palette, PANEL_SHADOW} from '@/ui/tokens';

const NOT_KNOWN_YET: MemberNames = {nickname: '其他成员'};

interface OrgMemberChatFilterProps {
  members: readonly OrganizationMember[];
  /** Null shows the user's own items. */
  selectedUserId: string | null;
  onSelectUserId: (userId: string | null) => void;
  getAvatarBackgroundColor: (name: string) => string;
  placeholder: string;
  /** What is known of the members. */
  phase: LoadPhase;
  onRetry: () => unknown;
}

/** Lets an administrator look at another member's items. The caller keeps the choice. */
export function OrgMemberChatFilter({
  members,
  selectedUserId,
  onSelectUserId,
  getAvatarBackgroundColor,
  placeholder,
  phase,
  onRetry,
}: OrgMemberChatFilterProps) {
  const {Colors} = useThemeContext();
  const [isOpen, setIsOpen] = useState(false);
  // Whoever is looked at has a way out, even while the members are not known.
  const chosen = selectedUserId
    ? (members.find(({user_id}) => user_id === selectedUserId) ?? NOT_KNOWN_YET)
    : undefined;
  const toggle = () => setIsOpen(open => !open);
  const choose = (userId: string | null) => {
    setIsOpen(false);
    onSelectUserId(userId);
  };

  return (
    <GeneralPopover
      visible={isOpen}
      onOpenChange={setIsOpen}
      placement="bottom-start"
      offset={4}
      contentStyle={[styles.panel, {backgroundColor: Colors.BG_1}]}
      content={
        <ScrollView aria-label={placeholder} nestedScrollEnabled style={styles.list}>
          {members.length === 0 && <EmptyState phase={phase} text="暂无其他成员" onRetry={onRetry} />}
          {members.map(member => (
            <GeneralPressable
              key={member.user_id}
              role="option"
              aria-selected={member.user_id === selectedUserId}
              onPress={() => choose(member.user_id)}
              style={styles.memberRow}
            >
              <MemberAvatar member={member} size={36} getColor={getAvatarBackgroundColor} />
              <MemberName member={member} />
            </GeneralPressable>
          ))}
        </ScrollView>
      }
    >
      <View style={[styles.trigger, {backgroundColor: Colors.BG_1, borderColor: Colors.BORDER_1}]}>
        <GeneralPressable
          aria-label={chosen ? `${placeholder}，当前为${getMemberDisplayName(chosen)}` : placeholder}
          aria-expanded={isOpen}
          hoverType="opacity"
          onPress={toggle}
          style={styles.choice}
        >
          {(isOpen || chosen) && <MembersInUse />}
          {chosen ? (
            <>
              <MemberAvatar member={chosen} size={20} getColor={getAvatarBackgroundColor} />
              <MemberName member={chosen} />
            </>
          ) : (
            <>
              <Text numberOfLines={1} style={[styles.placeholder, {color: Colors.TEXT_3}]}>
                {placeholder}
              </Text>
              <ChevronDown size={20} color={Colors.TEXT_3} />
            </>
          )}
        </GeneralPressable>
        {chosen && (
          <GeneralPressable
            hoverType="opacity"
            hitSlop={8}
            onPress={() => choose(null)}
            style={[styles.exit, {backgroundColor: Colors.BG_3}]}
          >
            <View style={[styles.exitMark, {backgroundColor: Colors.TEXT_2}]}>
              <X size={12} color={palette.white} />
            </View>
            <Text style={[styles.exitText, {color: Colors.TEXT_2}]}>退出</Text>
          </GeneralPressable>
        )}
      </View>
    </GeneralPopover>
  );
}

/** Keeps the members fresh while one is chosen or looked at: whoever has left the team must not stay there. */
function MembersInUse() {
  useShown('teamMembers');
  return null;
}

interface MemberAvatarProps {
  member: MemberNames;
  size: 20 | 36;
  getColor: (name: string) => string;
}

function MemberAvatar({member, size, getColor}: MemberAvatarProps) {
  return (
    <Avatar
      size={size}
      letter={getMemberInitial(member)}
      letterSize={size === 36 ? 14 : 8}
      isBold
      color={getColor(getMemberDisplayName(member))}
    />
  );
}

function MemberName({member}: {member: MemberNames}) {
  const {Colors} = useThemeContext();
  return (
    <Text numberOfLines={1} style={[styles.name, {color: Colors.TEXT_1}]}>
      {getMemberDisplayName(member)}
    </Text>
  );
}

const styles = StyleSheet.create({
  trigger: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'stretch',
    height: 36,
    borderWidth: 1,
    borderRadius: 8,
  },
  choice: {
    flex: 1,
    height: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 8,
    borderRadius: 7,
  },
  placeholder: {flex: 1, fontSize: 14, lineHeight: 20},
  name: {flex: 1, fontSize: 14, lineHeight: 20, fontWeight: '500'},
  exit: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    marginRight: 8,
    paddingHorizontal: 6,
    paddingVertical: 4,
    borderRadius: 5,
  },
  exitMark: {width: 14, height: 14, borderRadius: 7, alignItems: 'center', justifyContent: 'center'},
  exitText: {fontSize: 12, lineHeight: 16},
  panel: {
    width: 280,
    padding: 8,
    borderRadius: 8,
    ...PANEL_SHADOW,
  },
  list: {maxHeight: 460},
  memberRow: {flexDirection: 'row', alignItems: 'center', gap: 12, padding: 8, borderRadius: 8},
});
