import Search from 'lucide-react-native/icons/search';
import X from 'lucide-react-native/icons/x';
import {useState} from 'react';
import {StyleSheet, TextInput, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {IconButton} from '@/ui/controls/IconButton';

interface SearchFieldProps {
  text: string;
  placeholder: string;
  onChange: (text: string) => void;
}

export function SearchField({text, placeholder, onChange}: SearchFieldProps) {
  const {Colors} = useThemeContext();
  const [isFocused, setIsFocused] = useState(false);
  return (
    <View style={styles.field}>
      <TextInput
        aria-label="搜索"
        value={text}
        onChangeText={onChange}
        onFocus={() => setIsFocused(true)}
        onBlur={() => setIsFocused(false)}
        placeholder={placeholder}
        placeholderTextColor={Colors.TEXT_2}
        spellCheck={false}
        style={[
          styles.input,
          {
            color: Colors.TEXT_1,
            backgroundColor: isFocused ? Colors.BG_1 : Colors.BG_3,
            outlineColor: Colors.BRAND_1,
          },
        ]}
      />
      <View style={styles.glyph}>
        <Search size={16} color={Colors.TEXT_2} />
      </View>
      {text !== '' && (
        <IconButton aria-label="清空" onPress={() => onChange('')} style={styles.end}>
          <X size={16} color={Colors.TEXT_2} />
        </IconButton>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  field: {flexGrow: 1, flexShrink: 1, justifyContent: 'center'},
  input: {height: 40, paddingLeft: 36, paddingRight: 40, borderRadius: 12, fontSize: 14},
  end: {position: 'absolute', right: 0},
  glyph: {position: 'absolute', left: 12, pointerEvents: 'none'},
});
