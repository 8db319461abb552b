import {useEffect} from 'react';
import {ActivityIndicator, StyleSheet, View} from 'react-native';
import {ROUTES} from '@/core/constants';
import {getEnvVar} from '@/core/env';
import {showToast} from '@/core/toast';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';
import {useAccess} from '@/state/workspace/useAccess';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {EmptyState} from '@/ui/states/EmptyState';
import {ApplicationTable} from './approval/ApplicationTable';
import {APPROVE_COLOR, STATUSES} from './approval/statuses';
import {useApplications} from './approval/useApplications';
import {Button, TextButton} from './parts/buttons';
import {Choice} from './parts/Choice';
import {Line} from './parts/Line';
import {PageFrame} from './parts/PageFrame';
import {SearchField} from './parts/SearchField';

const FILTERS = [{value: 'all', label: '全部'}, ...STATUSES];

const isAdministrator = (email?: string | null) =>
  !!email && getEnvVar('EXPO_PUBLIC_ADMIN_EMAILS', '').split(',').includes(email);

/** Where the applications for access are approved or rejected. Who may see and decide is the backend's to say. */
export function ApprovalPage() {
  const openPath = useSimpleNavigation(router => router.navigate);
  const {isAllowed, isDenied, phase, readAgain} = useAccess(({userInfo}) => isAdministrator(userInfo?.email));
  useEffect(() => {
    if (!isDenied) return;
    showToast('无注册审批权限', 'error');
    openPath(ROUTES.CHAT, {replace: true});
  }, [isDenied, openPath]);

  if (isAllowed) return <Applications />;
  return <EmptyState phase={isDenied ? 'unread' : phase} text="" onRetry={readAgain} />;
}

function Applications() {
  const {Colors, getColor} = useThemeContext();
  const openPath = useSimpleNavigation(router => router.navigate);
  const {search, rows, total, pageCount, phase, reload, narrow, ...on} = useApplications();
  const isUnknown = rows.length === 0 && phase !== 'read';

  return (
    <View style={styles.page}>
      <PageFrame maxWidth={1200}>
        <View style={styles.header}>
          <TextButton text="< 返回" color={Colors.TEXT_2} onPress={() => openPath(ROUTES.CHAT)} />
          <Line role="heading" size={24} isBold style={styles.title}>
            注册审批
          </Line>
          <Line isMuted>查看并管理通过邮箱提交的注册申请。</Line>
        </View>
        <SearchField
          placeholder="搜索邮箱"
          value={search.email}
          onChangeText={email => narrow({email})}
          onSubmitEditing={on.handleSearchSubmit}
        />
        <SearchField
          placeholder="搜索手机号"
          value={search.phone}
          onChangeText={phone => narrow({phone})}
          onSubmitEditing={on.handleSearchSubmit}
        />
        <View role="radiogroup" style={styles.row}>
          {FILTERS.map(({value, label}) => (
            <Choice
              key={value}
              role="radio"
              label={label}
              isChosen={value === search.status}
              textColor={value === search.status ? APPROVE_COLOR : Colors.TEXT_1}
              onPress={() => on.handleChangeFilter(value)}
              style={[styles.chip, {borderColor: value === search.status ? APPROVE_COLOR : Colors.BORDER_2}]}
            />
          ))}
        </View>
        <ApplicationTable
          key={search.page}
          rows={rows}
          phase={rows.length > 0 ? 'read' : phase}
          onShowAll={on.onShowAll}
          onRetry={reload}
          onDecide={on.handleChangeStatus}
        />
        <View style={styles.row}>
          <Line size={13} isMuted style={styles.count}>
            {isUnknown ? '共 -- 条记录' : `共 ${total} 条记录，第 ${search.page} / ${pageCount} 页`}
          </Line>
          <Button text="上一页" disabled={search.page <= 1} onPress={on.handlePrevPage} />
          <Button text="下一页" disabled={search.page >= pageCount} onPress={on.handleNextPage} />
        </View>
      </PageFrame>
      {phase === 'unread' && rows.length > 0 && (
        <View style={styles.loading}>
          <ActivityIndicator aria-label="加载中" color={getColor('primary')} />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  page: {flex: 1},
  header: {alignItems: 'flex-start', paddingBottom: 4},
  title: {marginTop: 10},
  row: {flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8},
  chip: {height: 32, paddingHorizontal: 14, borderWidth: 1, borderRadius: 16},
  count: {flexGrow: 1},
  loading: {
    ...StyleSheet.absoluteFill,
    justifyContent: 'center',
    backgroundColor: 'rgba(255,255,255,0.4)',
    // It comes with every key press, and must not take the next press away.
    pointerEvents: 'none',
  },
});
