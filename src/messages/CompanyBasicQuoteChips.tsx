import X from 'lucide-react-native/icons/x';
import {memo} from 'react';
import {ScrollView, StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {Building04} from '@/ui/icons';
import {ms, palette} from '@/ui/tokens';
import type {ComposerQuote} from '@/state/chat/types';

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
  const {Colors} = useThemeContext();
  if (quotes.length === 0) return null;

  const isComposer = variant === 'composer';
  const ink = isComposer ? Colors.TEXT_2 : palette.white;
  const chips = (
    <View style={styles.row}>
      {quotes.map((quote, index) =>
        quote?.type === 'company_basic' ? (
          <View
            key={`${quote.type}-${quote.id}-${index}`}
            style={[styles.chip, {backgroundColor: isComposer ? Colors.BG_3 : 'rgba(255, 255, 255, 0.2)'}]}
          >
            <GeneralPressable
              hoverType="opacity"
              style={styles.body}
              accessibilityLabel={`查看公司 ${quote.display_name}`}
              disabled={!onQuotePress}
              disabledOpecity={1}
              onPress={() => onQuotePress?.(quote)}
            >
              <View
                style={[
                  styles.bar,
                  {backgroundColor: isComposer ? Colors.BORDER_1 : 'rgba(255, 255, 255, 0.5)'},
                ]}
              />
              <View style={styles.icon}>
                <Building04 size={ms(14)} color={ink} />
              </View>
              <Text numberOfLines={1} ellipsizeMode="tail" style={[styles.name, {color: ink}]}>
                {quote.display_name}
              </Text>
            </GeneralPressable>
            {isComposer && onRemove && (
              <GeneralPressable
                hoverType="opacity"
                style={styles.remove}
                hitSlop={8}
                accessibilityLabel={`移除引用 ${quote.display_name}`}
                onPress={() => onRemove(quote, index)}
              >
                <X size={ms(14)} color={ink} />
              </GeneralPressable>
            )}
          </View>
        ) : null,
      )}
    </View>
  );
  if (!isComposer) return chips;
  return (
    <ScrollView nestedScrollEnabled keyboardShouldPersistTaps="handled" style={styles.scroller}>
      {chips}
    </ScrollView>
  );
});

const styles = StyleSheet.create({
  // Dozens of companies can be quoted at once, and the chat must stay in sight. The half row tells of more.
  scroller: {flexGrow: 0, alignSelf: 'stretch', maxHeight: 3.5 * ms(32) + 3 * 8},
  row: {flexDirection: 'row', flexWrap: 'wrap', gap: 8, alignSelf: 'stretch'},
  chip: {flexDirection: 'row', alignItems: 'center', maxWidth: '100%', borderRadius: 8},
  body: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    flexShrink: 1,
    minHeight: ms(32),
    paddingHorizontal: 8,
  },
  bar: {width: 2, height: ms(14), borderRadius: 1},
  // A long name would squeeze the picture in a browser.
  icon: {flexShrink: 0},
  name: {flexShrink: 1, maxWidth: 240, fontSize: ms(13), lineHeight: ms(18)},
  remove: {alignItems: 'center', justifyContent: 'center', width: ms(32), minHeight: ms(32)},
});
