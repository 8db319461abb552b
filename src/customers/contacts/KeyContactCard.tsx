import type {ReactNode} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {copyAndTell} from '@/ui/copyAndTell';
import {Copy, Linkedin, ShieldCheck} from '@/ui/icons';
import {openAndTell} from '@/ui/openAndTell';
import {ms} from '@/ui/tokens';
import {Divider} from '../Divider';
import {hasAddress, type CompanyKeyContact} from './keyContacts';

interface KeyContactCardProps {
  contact: CompanyKeyContact;
  surfaceBackground: string;
  /** Something lies over the card: nothing on it can be pressed. */
  isCovered?: boolean;
}

export function KeyContactCard({contact, surfaceBackground, isCovered = false}: KeyContactCardProps) {
  const {Colors} = useThemeContext();
  const {name, title, email, email_status, linkedin, email_locked} = contact;
  const isOpen = !email_locked && !isCovered;

  const copyAddress = () => copyAndTell(email, 'Copy of an address failed:', '联系人邮箱已复制到剪贴板');

  return (
    <View style={[styles.card, {backgroundColor: surfaceBackground}]}>
      <View style={styles.clip}>
        <View style={styles.person}>
          <Divided>
            <Text selectable style={[styles.name, {color: Colors.TEXT_1}]}>
              {name}
            </Text>
          </Divided>
          <Divided>
            <Text selectable style={[styles.title, {color: Colors.TEXT_2}]}>
              {title.toLowerCase() === 'unknown' ? 'Department unknown' : title}
            </Text>
          </Divided>
        </View>
      </View>
      <View style={styles.row}>
        <View style={styles.address}>
          <Text style={[styles.email, {color: email_locked ? Colors.TEXT_3 : Colors.TEXT_1}]}>{email}</Text>
          {isOpen && hasAddress(contact) && (
            <GeneralPressable
              aria-label={`复制${name}的邮箱`}
              hoverType="opacity"
              hitSlop={14}
              onPress={() => void copyAddress()}
            >
              <Copy size={14} color={Colors.BRAND_1} />
            </GeneralPressable>
          )}
          {isOpen && email_status === 'valid' && (
            <View role="img" aria-label="邮箱已验证">
              <ShieldCheck size={14} color={Colors.BRAND_1} />
            </View>
          )}
        </View>
        {linkedin && !isCovered && (
          <View style={[styles.profile, {borderLeftColor: Colors.BORDER_1}]}>
            <GeneralPressable
              role="link"
              aria-label={`${name}的领英主页`}
              hoverType="opacity"
              hitSlop={14}
              onPress={() => void openAndTell(linkedin)}
            >
              <Linkedin size={14} />
            </GeneralPressable>
          </View>
        )}
      </View>
    </View>
  );
}

/** A text with the line that sets it off from what stands before it. */
const Divided = ({children}: {children: ReactNode}) => (
  <View style={styles.divided}>
    <View style={styles.divider}>
      <Divider />
    </View>
    {children}
  </View>
);

const styles = StyleSheet.create({
  card: {flexGrow: 1, gap: ms(6), padding: ms(12), borderRadius: ms(8)},
  row: {flexDirection: 'row', alignItems: 'center', gap: ms(8)},
  // A title that does not fit beside the name goes below it. Where a row begins, the dividing line is cut off.
  clip: {overflow: 'hidden'},
  person: {flexDirection: 'row', flexWrap: 'wrap', columnGap: ms(8), marginLeft: -ms(8) - 1},
  divided: {flexDirection: 'row', flexShrink: 1, maxWidth: '100%', gap: ms(8)},
  divider: {height: ms(20), justifyContent: 'center'},
  name: {flexShrink: 1, fontSize: ms(14), lineHeight: ms(20), fontWeight: '500'},
  title: {flexShrink: 1, fontSize: ms(13), lineHeight: ms(20)},
  // A long address breaks instead of pushing the controls out of the card.
  address: {flex: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center', gap: ms(8)},
  email: {flexShrink: 1, minWidth: 0, fontSize: ms(13), lineHeight: ms(20)},
  profile: {paddingLeft: ms(12), borderLeftWidth: 1},
});
