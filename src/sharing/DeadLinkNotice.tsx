import {Image, StyleSheet, Text, View} from 'react-native';
import {getLocalImageSource} from '@/core/images';
import {useThemeContext} from '@/ui/ColorThemeProvider';

/** Tells the visitor of a share link why there is nothing to read. */
export function DeadLinkNotice({text, isFailure = false}: {text: string; isFailure?: boolean}) {
  const {Colors} = useThemeContext();
  return (
    <View style={styles.notice}>
      <Image
        source={getLocalImageSource('icon/empty-message-logo.png')}
        accessible={false}
        style={styles.picture}
      />
      <Text style={[styles.text, {color: isFailure ? Colors.RED_DARK : Colors.TEXT_2}]}>{text}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  notice: {flex: 1, alignItems: 'center', justifyContent: 'center', gap: 16, padding: 32},
  picture: {width: 120, height: 120},
  text: {fontSize: 16, lineHeight: 24, textAlign: 'center'},
});
