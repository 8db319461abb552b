import {memo} from 'react';
import {StyleSheet} from 'react-native';
import {PlainText, PlainView} from '@/device/views/Plain';
import type {ComposerQuote} from '@/state/chat/types';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {ms, palette} from '@/ui/tokens';
import {useIsCompact} from '@/ui/useIsCompact';
import {CompanyBasicQuoteChips} from '../CompanyBasicQuoteChips';

interface QuestionTextProps {
  text: string | undefined;
  quotes: ComposerQuote[] | undefined;
  onQuotePress: (quote: ComposerQuote) => void;
}

/** What the user asked, as typed, with the companies that it is about. */
export const QuestionText = memo(function QuestionText({text, quotes, onQuotePress}: QuestionTextProps) {
  const {Colors} = useThemeContext();
  const isCompact = useIsCompact();
  return (
    <PlainView style={[styles.bubble, {backgroundColor: Colors.BRAND_1}]}>
      {!!quotes?.length && (
        <CompanyBasicQuoteChips quotes={quotes} variant="userBubble" onQuotePress={onQuotePress} />
      )}
      <PlainText style={[styles.text, isCompact ? styles.small : styles.large]}>{text}</PlainText>
    </PlainView>
  );
});

const styles = StyleSheet.create({
  bubble: {
    flexShrink: 1,
    gap: 8,
    paddingHorizontal: 12,
    paddingVertical: 10,
    borderRadius: 16,
    borderTopRightRadius: 2,
  },
  text: {color: palette.white},
  small: {fontSize: ms(14), lineHeight: ms(20)},
  large: {fontSize: ms(16), lineHeight: ms(24)},
});
