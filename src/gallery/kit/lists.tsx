import {useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {showToast} from '@/core/toast';
import {CustomerTagTabs} from '@/ui/controls/CustomerTagTabs';
import {Pager} from '@/ui/controls/Pager';
import {SwipeableItem} from '@/ui/controls/SwipeableItem';
import {pause} from '@/core/pause';
import {EmptyNote} from '@/ui/states/EmptyNote';
import {EmptyState} from '@/ui/states/EmptyState';
import {GeneralText} from '@/ui/GeneralText';
import {ListHeader, SearchButton} from '@/ui/layout/ListHeader';
import {RetryNotice} from '@/ui/states/RetryNotice';
import {StatusLine} from '@/ui/states/StatusLine';
import {Sample, Section} from './Section';

const COMPANIES = [
  'Nordwind Armaturen GmbH',
  'Müller Präzisionswerkzeuge',
  'Ostermoor Rohrleitungsbau AG',
  '宁波海川阀门',
];

const TABS = COMPANIES.map(name => ({key: name, label: name, content: <EmptyNote text={name} />}));

/** What stands in and around a list. */
export function ListSamples() {
  const [page, setPage] = useState(1);
  const [query, setQuery] = useState<string>();
  return (
    <Section title="列表">
      <Sample name="header with a search" isWide>
        <ListHeader
          title="对话"
          query={query}
          onSearch={setQuery}
          label="搜索"
          placeholder="搜索对话"
          rightActions={<SearchButton onSearch={setQuery} />}
        />
      </Sample>
      <Sample name="a row to swipe to the left" isWide>
        <SwipeableItem onPin={() => showToast('已置顶')} onDelete={() => showToast('已删除')}>
          <GeneralText content="德国工业阀门客户挖掘" style={styles.row} />
        </SwipeableItem>
      </Sample>
      <Sample name="pages">
        <Pager page={page} total={34} pageSize={10} onTurn={setPage} />
      </Sample>
      <Sample name="empty">
        <EmptyState phase="failed" text="暂无文件" onRetry={() => pause(1000)} />
      </Sample>
      <Sample name="on its way, at its end">
        <StatusLine isBusy text="加载中..." />
        <StatusLine text="没有更多了" />
      </Sample>
      <Sample name="failed">
        <RetryNotice
          text="页面出错了，请重试"
          buttonText="重新加载"
          onRetry={() => showToast('已重新加载')}
        />
      </Sample>
      <Sample name="tabs; those that do not fit go into a menu" isWide>
        <View style={styles.panel}>
          <CustomerTagTabs defaultTabs={TABS} />
        </View>
      </Sample>
    </Section>
  );
}

const styles = StyleSheet.create({row: {padding: 20}, panel: {height: 160}});
