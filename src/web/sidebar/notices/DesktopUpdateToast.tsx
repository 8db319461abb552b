import X from 'lucide-react-native/icons/x';
import {StyleSheet, Text, View} from 'react-native';
import type {DesktopUpdate} from '@/core/desktopUpdate/useDesktopUpdate';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {IconButton} from '@/ui/controls/IconButton';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {GeneralText} from '@/ui/GeneralText';
import {palette} from '@/ui/tokens';

type Download = Pick<DesktopUpdate, 'progress' | 'formatBytes' | 'formatSpeed'>;

interface Failure extends Pick<DesktopUpdate, 'error'> {
  onRetry(): void;
  onOpenDownloadUrl(): void;
  onClose(): void;
}

/** Shows how the desktop shell's update is getting on. */
export function DesktopUpdateToast({state, ...details}: Pick<DesktopUpdate, 'state'> & Download & Failure) {
  const {Colors} = useThemeContext();
  if (state === 'idle') return null;
  return (
    <View role="region" aria-label="版本更新" style={[styles.card, {backgroundColor: Colors.GLASS_1}]}>
      {state === 'checking' && <GeneralText content="正在检查更新..." size="14" />}
      {state === 'downloading' && <DownloadLines {...details} />}
      {state === 'error' && <FailureLines {...details} />}
    </View>
  );
}

function DownloadLines({progress, formatBytes, formatSpeed}: Download) {
  const {getColor} = useThemeContext();
  if (!progress) return null;
  const percent = Math.min(100, Math.max(0, progress.percent));
  const sizes = `${formatBytes(progress.transferred)} / ${formatBytes(progress.total)}`;
  return (
    <>
      <GeneralText content={`下载中 ${percent.toFixed(1)}%`} size="14" style={styles.figures} />
      <View
        role="progressbar"
        aria-label="下载进度"
        aria-valuenow={Math.round(percent)}
        style={[styles.track, {backgroundColor: getColor('login_input_bg')}]}
      >
        <View style={[styles.fill, {width: `${percent}%`, backgroundColor: getColor('primary')}]} />
      </View>
      <GeneralText
        content={`${sizes} · ${formatSpeed(progress.bytesPerSecond)}`}
        color="text_2"
        style={[styles.figures, styles.small]}
      />
    </>
  );
}

function FailureLines({error, onRetry, onOpenDownloadUrl, onClose}: Failure) {
  const {Colors} = useThemeContext();
  return (
    <>
      {error ? (
        <GeneralText role="alert" content={error} size="14" numberOfLines={6} style={styles.reason} />
      ) : null}
      <Text style={[styles.advice, {color: Colors.TEXT_2}]}>
        下载出现问题，可以重试或者到官网进行
        <GeneralPressable role="link" hoverType="opacity" onPress={onOpenDownloadUrl}>
          <GeneralText content="下载" color="brand_1" size="14" style={styles.link} />
        </GeneralPressable>
        。
      </Text>
      <GeneralPressable style={[styles.retry, {backgroundColor: Colors.BRAND_1}]} onPress={onRetry}>
        <GeneralText content="重试下载" size="14" style={styles.retryText} />
      </GeneralPressable>
      <IconButton size={32} aria-label="关闭" onPress={onClose} style={styles.close}>
        <X size={16} color={Colors.TEXT_2} />
      </IconButton>
    </>
  );
}

const GLASS = {backdropFilter: 'blur(20px)'};

const styles = StyleSheet.create({
  card: {
    ...GLASS,
    width: 391,
    maxWidth: '100%',
    alignItems: 'flex-start',
    gap: 10,
    padding: 16,
    borderRadius: 16,
    boxShadow: '0 0 0 1px rgba(15, 17, 21, 0.04), 0 8px 24px rgba(15, 17, 21, 0.12)',
  },
  figures: {fontVariant: ['tabular-nums']},
  small: {fontSize: 12, lineHeight: 16},
  track: {alignSelf: 'stretch', height: 8, borderRadius: 4, overflow: 'hidden'},
  fill: {height: 8, borderRadius: 4},
  reason: {alignSelf: 'stretch', paddingRight: 20},
  advice: {fontSize: 14, lineHeight: 20},
  link: {textDecorationLine: 'underline'},
  retry: {paddingHorizontal: 16, paddingVertical: 6, borderRadius: 8},
  close: {position: 'absolute', top: 8, right: 8},
  retryText: {color: palette.white, fontWeight: '500'},
});
