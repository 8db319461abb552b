import type {StyleProp, TextStyle} from 'react-native';
import {Text} from 'react-native';
import type {InquirerListItem} from '@/state/workspace/inquiries/types';
import {useReplyTrouble} from '@/state/workspace/inquiries/useReplyTrouble';
import {colors} from '@/ui/designTokens';

/** The message behind it can be the buyer's, or one that has arrived. */
const TROUBLES = {error: '有回复未发出', uncertain: '有回复待确认'};
const MARK = {color: colors.semantic.error[500]};

interface LastLineProps {
  inquirer: InquirerListItem;
  style: StyleProp<TextStyle>;
}

/** The last message of a row's conversation, behind the word that a reply has not gone out. */
export function LastLine({inquirer, style}: LastLineProps) {
  const trouble = useReplyTrouble(inquirer);
  const message = inquirer.last_message?.content;
  if (!trouble && !message) return null;
  return (
    <Text numberOfLines={1} style={style}>
      {trouble && <Text style={MARK}>[{TROUBLES[trouble]}]</Text>}
      {trouble && ' '}
      {message}
    </Text>
  );
}
