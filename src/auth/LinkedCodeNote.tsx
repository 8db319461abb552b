import {useState} from 'react';
import {StyleSheet, Text} from 'react-native';
import {CODE_LENGTH, readLinkedCode} from '@/state/credits/linkedCode';
import {useThemeContext} from '@/ui/ColorThemeProvider';

/** Tells whoever has come by a friend's link that his code is not lost, and what becomes of it. */
export function LinkedCodeNote({text}: {text: string}) {
  const {Colors} = useThemeContext();
  const [code] = useState(readLinkedCode);
  if (code.length !== CODE_LENGTH) return null;
  return (
    <Text style={[styles.note, {color: Colors.TEXT_2}]}>
      {'好友邀请码 '}
      <Text selectable style={styles.code}>
        {code}
      </Text>
      {` ${text}`}
    </Text>
  );
}

const styles = StyleSheet.create({
  note: {fontSize: 13, lineHeight: 20, textAlign: 'center'},
  code: {fontWeight: '600'},
});
