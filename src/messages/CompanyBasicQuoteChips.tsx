import {memo, useState} from 'react';
import {ScrollView, StyleSheet, View, type NativeScrollEvent, type NativeSyntheticEvent} from 'react-native';
import {Building04} from '@/ui/icons';
import {ms} from '@/ui/tokens';
import type {ComposerQuote} from '@/state/chat/types';
import {QuoteChip} from './QuoteChip';

/** All customers can be quoted at once. So many are drawn, and as many more whenever the last ones come near. */
const CHIPS_AT_ONCE = 100;

export type CompanyBasicQuoteChipsProps = {
  quotes: ComposerQuote[];
  /** "composer": grey chips that can be removed; "userBubble": light ones for the coloured bubble. */
  variant: 'composer' | 'userBubble';
  onRemove?: (quote: ComposerQuote, index: number) => void;
  onQuotePress?: (quote: ComposerQuote) => void;
};

export const CompanyBasicQuoteChips = memo(function CompanyBasicQuoteChips({
  quotes,
  variant,
  onRemove,
  onQuotePress,
}: CompanyBasicQuoteChipsProps) {
  const [count, setCount] = useState(CHIPS_AT_ONCE);
  if (quotes.length === 0) return null;

  const isComposer = variant === 'composer';
  function drawMore({nativeEvent}: NativeSyntheticEvent<NativeScrollEvent>) {
    const {contentOffset, contentSize, layoutMeasurement} = nativeEvent;
    const isNearEnd = contentOffset.y + 3 * layoutMeasurement.height > contentSize.height;
    if (isNearEnd && count < quotes.length) setCount(count + CHIPS_AT_ONCE);
  }
  const drawn = quotes.slice(0, count);
  const chips = (
    <View style={styles.row}>
      {drawn.map((quote, index) =>
        quote?.type === 'company_basic' ? (
          <QuoteChip
            key={`${quote.type}-${quote.id}-${index}`}
            icon={Building04}
            text={quote.display_name}
            label={`查看公司 ${quote.display_name}`}
            isInBubble={!isComposer}
            onPress={onQuotePress && (() => onQuotePress(quote))}
            removeLabel={`移除引用 ${quote.display_name}`}
            onRemove={isComposer && onRemove ? () => onRemove(quote, index) : undefined}
          />
        ) : null,
      )}
    </View>
  );
  if (!isComposer && quotes.length <= CHIPS_AT_ONCE) return chips;
  return (
    <ScrollView
      nestedScrollEnabled
      keyboardShouldPersistTaps="handled"
      scrollEventThrottle={16}
      onScroll={drawMore}
      style={styles.scroller}
    >
      {chips}
    </ScrollView>
  );
});

const styles = StyleSheet.create({
  // Dozens of companies can be quoted at once, and the chat must stay in sight. The half row tells of more.
  scroller: {flexGrow: 0, alignSelf: 'stretch', maxHeight: 3.5 * ms(32) + 3 * 8},
  row: {flexDirection: 'row', flexWrap: 'wrap', gap: 8, alignSelf: 'stretch'},
});
