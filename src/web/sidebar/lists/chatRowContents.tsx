import {Image, StyleSheet, Text, View} from 'react-native';
import {avatarLetter} from '@/chat/list/ChatAvatar';
import {getLocalImageSource} from '@/core/images';
import {useProspectCount} from '@/messages/cards/useProspectCount';
import {getAvatarBackgroundColor} from '@/state/workspace/avatar';
import type {Conversation} from '@/state/workspace/types';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {Building04, FileBlank, type Icon} from '@/ui/icons';
import {Avatar} from '@/ui/pictures/Avatar';

const UNNAMED = '新对话';

export function BrowserChatLine({chat, isSelected}: {chat: Conversation; isSelected: boolean}) {
  const {Colors} = useThemeContext();
  return (
    <>
      <Text
        numberOfLines={1}
        style={[styles.name, styles.wide, {color: isSelected ? Colors.BRAND_1 : Colors.TEXT_1}]}
      >
        {chat.name || chat.inquirer_name || UNNAMED}
      </Text>
      <Counters prospects={useProspectCount(chat)} reports={chat.report_count} />
    </>
  );
}

export function DesktopChatLines({chat}: {chat: Conversation}) {
  const {Colors} = useThemeContext();
  const letter = avatarLetter(chat.name);
  const {inquirer_company_name: company, inquirer_country: country} = chat;
  const prospects = useProspectCount(chat);
  const hasMarks = Boolean(prospects || chat.report_count || company || country);
  const chip = [styles.chip, {color: Colors.TEXT_2, backgroundColor: Colors.BG_3}];
  return (
    <>
      <Avatar size={40} letter={letter} color={getAvatarBackgroundColor(letter)} />
      <View style={styles.lines}>
        <Text numberOfLines={1} style={[styles.name, {color: Colors.TEXT_1}]}>
          {chat.name || UNNAMED}
        </Text>
        {hasMarks && (
          <View style={styles.marks}>
            <Counters prospects={prospects} reports={chat.report_count} />
            {!!company && (
              <Text numberOfLines={1} style={chip}>
                {company}
              </Text>
            )}
            {!!country && (
              <Text numberOfLines={1} style={[chip, styles.shortChip]}>
                {country}
              </Text>
            )}
          </View>
        )}
      </View>
    </>
  );
}

/** Stands in the desktop shell's list while there is no chat yet. */
export function WelcomeLines() {
  const {Colors} = useThemeContext();
  return (
    <>
      <View style={[styles.badge, {backgroundColor: Colors.BRAND_1}]}>
        <Image source={getLocalImageSource('tessaly/tessaly_220_2x.png')} style={styles.picture} />
      </View>
      <View style={styles.lines}>
        <Text style={[styles.name, {color: Colors.TEXT_1}]}>Tessaly</Text>
        <Text numberOfLines={1} style={[styles.greeting, {color: Colors.TEXT_2}]}>
          嗨，我是你的获客助手Tessaly！我可以帮你发起客户背调或者协助你回复客户。在此之前，我建议你关联阿里TM上与客户的会话以体验完整功能。
        </Text>
      </View>
    </>
  );
}

function Counters({prospects, reports = 0}: {prospects: string; reports?: number}) {
  return (
    <>
      {prospects !== '' && <Counter icon={Building04} label="潜客" count={prospects} />}
      {reports > 0 && <Counter icon={FileBlank} label="报告" count={reports} />}
    </>
  );
}

function Counter({icon: CounterIcon, label, count}: {icon: Icon; label: string; count: number | string}) {
  const {Colors} = useThemeContext();
  return (
    <View aria-label={`${label} ${count}`} style={styles.counter}>
      <CounterIcon size={16} color={Colors.BRAND_1} />
      <Text style={[styles.name, styles.count, {color: Colors.BRAND_1}]}>{count}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  name: {fontSize: 14, lineHeight: 20, fontWeight: '500', textAlign: 'left'},
  wide: {flex: 1},
  counter: {flexDirection: 'row', alignItems: 'center', gap: 2},
  count: {fontVariant: ['tabular-nums']},
  badge: {width: 40, height: 40, alignItems: 'center', justifyContent: 'center', borderRadius: 20},
  picture: {width: 32, height: 32},
  lines: {flex: 1, gap: 3},
  marks: {flexDirection: 'row', alignItems: 'center', gap: 8, overflow: 'hidden'},
  chip: {flexShrink: 1, minWidth: 32, paddingHorizontal: 6, borderRadius: 4, fontSize: 13, lineHeight: 20},
  // Stays whole as long as the company can give way.
  shortChip: {flexShrink: 0, maxWidth: '45%'},
  greeting: {fontSize: 13, lineHeight: 18},
});
