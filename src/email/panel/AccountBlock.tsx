import type {LucideIcon} from 'lucide-react-native';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import Folder from 'lucide-react-native/icons/folder';
import Inbox from 'lucide-react-native/icons/inbox';
import Trash2 from 'lucide-react-native/icons/trash';
import {StyleSheet, Text, View} from 'react-native';
import type {EmailAccount} from '@/api/email';
import {decodeImapUtf7} from '@/core/text';
import {useEmailContext} from '@/state/email/EmailProvider';
import {INBOX} from '@/state/email/selection';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {MailAvatar} from '../MailAvatar';
import {MAIL_BLUE, MAIL_BLUE_TINT, MAIL_RED} from '../mailColors';

/** A browser cuts a text only at its end, so this many characters of an address are set apart to stay. */
const KEPT_END = 6;

interface AccountBlockProps {
  account: EmailAccount;
  isSelected: boolean;
  onChoose: () => void;
  onUnbind: () => void;
}

/** A mailbox, and under the selected one its folders. */
export function AccountBlock({account: {email}, isSelected, onChoose, onUnbind}: AccountBlockProps) {
  const {Colors} = useThemeContext();
  const areFoldersAsked = useEmailContext(state => state.foldersPhase !== 'unread');
  const Chevron = isSelected ? ChevronDown : ChevronRight;
  const ink = [styles.address, {color: Colors.TEXT_1}];
  return (
    <View style={styles.block}>
      <GeneralPressable
        aria-label={email}
        aria-expanded={isSelected}
        onPress={onChoose}
        style={[styles.header, isSelected && {backgroundColor: Colors.BG_HOVER}]}
      >
        <MailAvatar name={email} size={24} color={MAIL_BLUE} />
        <View style={styles.addressLine}>
          <Text numberOfLines={1} style={ink}>
            {email.slice(0, -KEPT_END)}
          </Text>
          <Text style={[ink, styles.end]}>{email.slice(-KEPT_END)}</Text>
        </View>
        <Chevron size={14} color={Colors.TEXT_2} />
      </GeneralPressable>
      {isSelected && <Folders />}
      {/* Not before the folders, which would push it away from under the pointer and take its place. */}
      {isSelected && areFoldersAsked && (
        <Entry icon={Trash2} text="解绑邮箱" color={MAIL_RED} onPress={onUnbind} />
      )}
    </View>
  );
}

function Folders() {
  const {Colors} = useThemeContext();
  const folders = useEmailContext(email => email.emailFolders);
  const selectedName = useEmailContext(email => email.selectedEmailFolder?.name);
  const selectFolder = useEmailContext(email => email.setSelectedEmailFolder);
  const refreshList = useEmailContext(email => email.refreshEmailList);
  return folders.map(folder => (
    <Entry
      key={folder.name}
      icon={folder.name === INBOX ? Inbox : Folder}
      text={decodeImapUtf7(folder.name)}
      isSelected={folder.name === selectedName}
      color={folder.name === selectedName ? MAIL_BLUE : Colors.TEXT_1}
      onPress={() => (folder.name === selectedName ? void refreshList() : selectFolder(folder))}
    />
  ));
}

interface EntryProps {
  icon: LucideIcon;
  text: string;
  color: string;
  isSelected?: boolean;
  onPress: () => void;
}

function Entry({icon: Icon, text, color, isSelected = false, onPress}: EntryProps) {
  return (
    <GeneralPressable
      aria-current={isSelected || undefined}
      onPress={onPress}
      style={[styles.entry, isSelected && styles.selected]}
    >
      <Icon size={15} color={color} strokeWidth={1.8} />
      <Text numberOfLines={1} style={[styles.entryText, {color}, isSelected && styles.medium]}>
        {text}
      </Text>
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  block: {gap: 2},
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    height: 38,
    paddingHorizontal: 6,
    borderRadius: 8,
  },
  addressLine: {flex: 1, flexDirection: 'row'},
  address: {fontSize: 12, fontWeight: '500'},
  end: {flexShrink: 0},
  entry: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    height: 32,
    paddingLeft: 20,
    paddingRight: 8,
    borderRadius: 8,
  },
  selected: {backgroundColor: MAIL_BLUE_TINT},
  entryText: {flex: 1, fontSize: 13},
  medium: {fontWeight: '500'},
});
