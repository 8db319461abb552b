import {memo} from 'react';
import {StyleSheet} from 'react-native';
import {plainText, plainView} from '@/device/views/Plain';
import type {ComposerQuote} from '@/state/chat/types';
import {ms, palette} from '@/ui/tokens';
import {createColoredStyles} from '@/ui/coloredStyles';
import {CompanyBasicQuoteChips} from '../CompanyBasicQuoteChips';
import {useConversation} from '../Conversation';
import {useResultOpener, type ResultOrigin} from './useResultOpener';

interface QuestionTextProps extends ResultOrigin {
  text: string | undefined;
  quotes: ComposerQuote[] | undefined;
}

/** What the user asked, as typed, with the companies that it is about. */
export const QuestionText = memo(function QuestionText({text, quotes, ...origin}: QuestionTextProps) {
  const styles = useStyles();
  const {isCompact} = useConversation();
  return plainView(
    {style: styles.bubble},
    !!quotes?.length && <Quotes quotes={quotes} origin={origin} />,
    plainText({style: isCompact ? styles.small : styles.large}, text),
  );
});

function Quotes({quotes, origin}: {quotes: ComposerQuote[]; origin: ResultOrigin}) {
  const {openCompany} = useResultOpener(origin);
  return <CompanyBasicQuoteChips quotes={quotes} variant="userBubble" onQuotePress={openCompany} />;
}

const useStyles = createColoredStyles(Colors =>
  StyleSheet.create({
    bubble: {
      flexShrink: 1,
      gap: 8,
      paddingHorizontal: 12,
      paddingVertical: 10,
      borderRadius: 16,
      borderTopRightRadius: 2,
      backgroundColor: Colors.BRAND_1,
    },
    small: {color: palette.white, fontSize: ms(14), lineHeight: ms(20)},
    large: {color: palette.white, fontSize: ms(16), lineHeight: ms(24)},
  }),
);
