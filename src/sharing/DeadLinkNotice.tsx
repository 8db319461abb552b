import {ActivityIndicator, Image, StyleSheet, Text, View} from 'react-native';
import {getLocalImageSource} from '@/core/images';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {NoteButton} from '@/ui/states/NoteButton';
import {useRetryByItself} from '@/ui/states/useRetryByItself';
import {useOneAtATime} from '@/ui/useOneAtATime';

interface DeadLinkNoticeProps {
  text: string;
  isFailure?: boolean;
  /** Reads again, where nobody has answered: that says nothing against the link. */
  onRetry?: () => Promise<unknown>;
}

/** Tells the visitor of a share link why there is nothing to read. */
export function DeadLinkNotice({text, isFailure = false, onRetry}: DeadLinkNoticeProps) {
  const {Colors} = useThemeContext();
  const [isRetrying, run] = useOneAtATime();
  useRetryByItself(onRetry !== undefined && !isRetrying, () => onRetry?.());
  return (
    <View style={styles.notice}>
      <Image
        source={getLocalImageSource('icon/empty-message-logo.png')}
        accessible={false}
        style={styles.picture}
      />
      <Text style={[styles.text, {color: isFailure ? Colors.RED_DARK : Colors.TEXT_2}]}>{text}</Text>
      {onRetry &&
        (isRetrying ? (
          <ActivityIndicator aria-label="加载中" color={Colors.BRAND_1} style={styles.waiting} />
        ) : (
          <NoteButton text="重试" onPress={() => void run(onRetry)} />
        ))}
    </View>
  );
}

const styles = StyleSheet.create({
  notice: {flex: 1, alignItems: 'center', justifyContent: 'center', gap: 16, padding: 32},
  picture: {width: 120, height: 120},
  text: {fontSize: 16, lineHeight: 24, textAlign: 'center'},
  // As high as the button in its place.
  waiting: {height: 40},
});
