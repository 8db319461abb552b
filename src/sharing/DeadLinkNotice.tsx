import {Image, StyleSheet, Text, View} from 'react-native';
import {getLocalImageSource} from '@/core/images';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {NoteButton} from '@/ui/states/NoteButton';
import {useRetryByItself} from '@/ui/states/useRetryByItself';

interface DeadLinkNoticeProps {
  text: string;
  isFailure?: boolean;
  /** Reads again, where nobody has answered: that says nothing against the link. */
  onRetry?: () => void;
}

/** Tells the visitor of a share link why there is nothing to read. */
export function DeadLinkNotice({text, isFailure = false, onRetry}: DeadLinkNoticeProps) {
  const {Colors} = useThemeContext();
  useRetryByItself(onRetry !== undefined, () => onRetry?.());
  return (
    <View style={styles.notice}>
      <Image
        source={getLocalImageSource('icon/empty-message-logo.png')}
        accessible={false}
        style={styles.picture}
      />
      <Text style={[styles.text, {color: isFailure ? Colors.RED_DARK : Colors.TEXT_2}]}>{text}</Text>
      {onRetry && <NoteButton text="重试" onPress={onRetry} />}
    </View>
  );
}

const styles = StyleSheet.create({
  notice: {flex: 1, alignItems: 'center', justifyContent: 'center', gap: 16, padding: 32},
  picture: {width: 120, height: 120},
  text: {fontSize: 16, lineHeight: 24, textAlign: 'center'},
});
