import {useState} from 'react';
import {StyleSheet, Text} from 'react-native';
import {CODE_LENGTH, readLinkedCode} from '@/state/credits/linkedCode';
import {useThemeContext} from '@/ui/ColorThemeProvider';

// Before the sign-in nobody knows who comes.
const ON_SIGN_IN = '登录后自动使用（每个账号限一次）';

/** Tells whoever has come by a friend's link that his code is not lost, and what becomes of it. */
export function LinkedCodeNote({text = ON_SIGN_IN}: {text?: string}) {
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
