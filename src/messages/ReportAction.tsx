import {memo} from 'react';
import {StyleSheet} from 'react-native';
import {FINISHED_CARD_STATUS} from '@/state/chat/actions/messageActions';
import type {ReportAction as ReportRecord} from '@/state/chat/types';
import {getLocalImageSource} from '@/core/images';
import {Picture} from '@/device/views/Picture';
import {PulsingText} from '@/device/views/PulsingText';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {ms} from '@/ui/tokens';
import {CardFrame} from './cards/CardFrame';
import {completionLabel} from './cards/completionLabel';

const PULSE = {from: 1, to: 0.45, durationMs: 700};

export interface ReportActionProps {
  /** Without a key the report is not stored yet. */
  action: Omit<ReportRecord, 'type' | 'index'>;
  /** Its answer is over: a report without a key will never get one. */
  hasEnded?: boolean;
  onPress: (action: ReportActionProps['action']) => void;
}

function reportTitle({key, name}: ReportActionProps['action'], hasEnded: boolean): string {
  if (name) return name;
  if (!key) return hasEnded ? '报告未生成完毕' : '报告正在生成中...';
  return key.slice(key.lastIndexOf('/') + 1) || key;
}

/** A report that the assistant writes or has written. */
export const ReportAction = memo(function ReportAction({
  action,
  hasEnded = false,
  onPress,
}: ReportActionProps) {
  const {Colors} = useThemeContext();
  const title = reportTitle(action, hasEnded);
  const unstoredStatus = hasEnded ? '未完成' : action.status?.trim() || '生成中…';
  return (
    <CardFrame
      label={title}
      status={action.key ? action.status?.trim() || FINISHED_CARD_STATUS : unstoredStatus}
      facts={[action.key ? completionLabel(action) : undefined]}
      onPress={() => onPress(action)}
    >
      <Picture source={getLocalImageSource('customer/doc_type_3x.png')} style={styles.picture} />
      <PulsingText
        numberOfLines={1}
        pulse={PULSE}
        isPulsing={!action.key && !hasEnded}
        style={[styles.title, {color: Colors.TEXT_1}]}
      >
        {title}
      </PulsingText>
    </CardFrame>
  );
});

const styles = StyleSheet.create({
  picture: {width: ms(28), height: ms(28)},
  title: {flexShrink: 1, flexGrow: 1, fontSize: ms(15), lineHeight: ms(22), fontWeight: '600'},
});
