import {memo} from 'react';
import {ActivityIndicator, StyleSheet, View} from 'react-native';
import type {OrgPointsDetailItem} from '@/api/organizationRecords';
import type {LoadPhase} from '@/core/loadPhase';
import {formatUtcToLocal} from '@/core/time';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {TextButton} from '../parts/buttons';
import {DataTable, ROW_PADDING, TableRow} from '../parts/DataTable';
import {Line} from '../parts/Line';
import {Person} from '../parts/Person';
import {
  formatPointsChange,
  getPointsDetailItemCount,
  getPointsDetailMemberDisplayName,
  getPointsDetailMemberInitial,
  getPointsDetailSubtitle,
  getPointsDetailTableColumnProps,
  hasLinkedChat,
  keyOfMovement,
  POINTS_DETAIL_TABLE_MIN_WIDTH,
} from './pointsDetail';

const COLUMNS = (
  [
    {key: 'time', title: '时间'},
    {key: 'member', title: '成员'},
    {key: 'operation', title: '操作类型'},
    {key: 'detail', title: '详情'},
    {key: 'points', title: '积分变动', isAtRight: true},
    {key: 'action', title: '操作', isAtRight: true},
  ] as const
).map(column => ({...column, size: getPointsDetailTableColumnProps(column.key)}));

/** No column is cut off: a narrower place scrolls. */
const MIN_WIDTH = Math.max(
  POINTS_DETAIL_TABLE_MIN_WIDTH,
  COLUMNS.reduce((sum, {size}) => sum + size.minWidth, 2 * ROW_PADDING),
);

type ViewChat = (chatId: number | string) => void;

interface OrgPointsDetailTableProps {
  items: OrgPointsDetailItem[];
  loading: boolean;
  loadingMore: boolean;
  phase: LoadPhase;
  retry: () => unknown;
  onShowAll: (() => void) | undefined;
  hasMore: boolean;
  getAvatarBackgroundColor: (name: string) => string;
  onViewChatPress: ViewChat;
  onLoadMore: () => unknown;
}

export function OrgPointsDetailTable(props: OrgPointsDetailTableProps) {
  const {
    items,
    loading,
    loadingMore,
    phase,
    retry,
    onShowAll,
    hasMore,
    getAvatarBackgroundColor,
    onViewChatPress,
    onLoadMore,
  } = props;
  const {Colors} = useThemeContext();
  return (
    <DataTable
      label="积分明细"
      columns={COLUMNS}
      minWidth={MIN_WIDTH}
      rows={items}
      keyOf={keyOfMovement}
      renderRow={item => (
        <OrgPointsDetailRow
          item={item}
          avatarBackgroundColor={getAvatarBackgroundColor(getPointsDetailMemberDisplayName(item.member))}
          onViewChatPress={onViewChatPress}
        />
      )}
      // Under one direction the first rows may stand on a later page.
      phase={loadingMore ? 'unread' : phase}
      emptyText="暂无积分明细"
      onShowAll={onShowAll}
      onRetry={retry}
      // Not from a drawing that is older than the page that has just come.
      onNearEnd={loading || loadingMore ? undefined : onLoadMore}
      footer={
        items.length > 0 && (
          <View style={styles.footer}>
            {loadingMore && <ActivityIndicator aria-label="加载中" color={Colors.BRAND_1} />}
            {!hasMore && (
              <Line size={12} isMuted>
                已加载全部记录
              </Line>
            )}
          </View>
        )
      }
    />
  );
}

interface OrgPointsDetailRowProps {
  item: OrgPointsDetailItem;
  avatarBackgroundColor: string;
  onViewChatPress: ViewChat;
}

const OrgPointsDetailRow = memo(function OrgPointsDetailRow(props: OrgPointsDetailRowProps) {
  const {item, avatarBackgroundColor, onViewChatPress} = props;
  const {Colors} = useThemeContext();
  const {created_at: time, member, points_change: change} = item;
  const count = getPointsDetailItemCount(item);

  return (
    <TableRow
      columns={COLUMNS}
      cells={{
        time: (
          <>
            <Line size={13}>{time ? formatUtcToLocal(time, 'yyyy-mm-dd') : '--'}</Line>
            <Line size={12} isMuted>
              {time && formatUtcToLocal(time, 'hh:MM:ss')}
            </Line>
          </>
        ),
        member: (
          <Person
            initial={getPointsDetailMemberInitial(member)}
            color={avatarBackgroundColor}
            name={getPointsDetailMemberDisplayName(member)}
            contact={member?.email || '--'}
          />
        ),
        operation: <Line numberOfLines={1}>{item.operation_type?.title || '--'}</Line>,
        detail: (
          <View style={styles.detail}>
            <Line isMuted numberOfLines={1}>{`对话：${getPointsDetailSubtitle(item)}`}</Line>
            {count !== undefined && (
              <>
                <Line isBold color={Colors.BRAND_1} style={styles.count}>
                  {count}
                </Line>
                <Line isMuted>条</Line>
              </>
            )}
          </View>
        ),
        points: (
          <Line size={16} isBold color={change > 0 ? Colors.BRAND_1 : Colors.TEXT_1}>
            {formatPointsChange(change)}
          </Line>
        ),
        action: hasLinkedChat(item) ? (
          <TextButton
            text="去原对话查看"
            size={12}
            color={Colors.TEXT_2}
            onPress={() => onViewChatPress(item.detail.chat_id)}
          />
        ) : (
          <Line isMuted>--</Line>
        ),
      }}
    />
  );
});

const styles = StyleSheet.create({
  footer: {height: 48, alignItems: 'center', justifyContent: 'center'},
  detail: {flexDirection: 'row', alignItems: 'center'},
  count: {marginLeft: 12, marginRight: 4},
});
