import Undo2 from 'lucide-react-native/icons/undo-2';
import {StyleSheet, View} from 'react-native';
import {QuoteChip} from '@/messages/QuoteChip';
import {forgetEarlier, takeBack, type Writing} from '@/state/chat/writing';

interface EarlierWritingsProps {
  writing: Writing;
  onChange: (next: Writing) => void;
}

/** What the user had written before something else took its place. A press brings it back. */
export function EarlierWritings({writing, onChange}: EarlierWritingsProps) {
  if (writing.earlier.length === 0) return null;
  return (
    <View style={styles.row}>
      {writing.earlier.map(({text, quotes}, place) => {
        // "以上公司" may stand in several. Of a company that is quoted below, only a text tells them apart.
        const isBelow = text.trim() !== '' && writing.quotes.some(({id}) => id === quotes[0]?.id);
        const words = [!isBelow && quotes[0]?.display_name, text.trim()].filter(Boolean).join(' ') || '图片';
        return (
          <QuoteChip
            key={place}
            icon={Undo2}
            text={`之前写的：${words}`}
            label={`换回之前写的 ${words}`}
            onPress={() => onChange(takeBack(writing, place))}
            removeLabel={`不再保留 ${words}`}
            onRemove={() => onChange(forgetEarlier(writing, place))}
          />
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {flexDirection: 'row', flexWrap: 'wrap', gap: 8, alignSelf: 'stretch'},
});
