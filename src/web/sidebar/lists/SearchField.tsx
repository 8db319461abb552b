import Search from 'lucide-react-native/icons/search';
import {useState} from 'react';
import {StyleSheet, TextInput, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';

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
    </View>
  );
}

const styles = StyleSheet.create({
  field: {flexGrow: 1, flexShrink: 1, justifyContent: 'center'},
  input: {height: 40, paddingLeft: 36, paddingRight: 12, borderRadius: 12, fontSize: 14},
  glyph: {position: 'absolute', left: 12, pointerEvents: 'none'},
});
