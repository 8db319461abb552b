import {useMemo} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import type {TendataBasicInfo, TendataCompanyFile, TendataContact, TendataTrade} from '@/api/tradeFile';
import {groupDigits} from '@/core/groupDigits';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {colors} from '@/ui/designTokens';
import {Card, Field} from './tendata/Card';
import {Contact} from './tendata/Contact';
import {formatDay, formatDayAndTime} from './tendata/formats';
import {PagedList} from './tendata/PagedList';
import {TradeRecord} from './tendata/TradeRecord';

const IMPORT = {color: colors.semantic.info[600], backgroundColor: colors.semantic.info[50]};
const EXPORT = {color: colors.semantic.success[700], backgroundColor: colors.semantic.success[50]};

interface TendataViewerProps {
  data?: TendataCompanyFile | null;
  /** Accepted for the callers' sake: the drawing is the same on every screen. */
  isVerySmallScreen?: boolean;
}

/** A company's customs data. As tall as its content; whoever shows it scrolls. */
export function TendataViewer({data}: TendataViewerProps) {
  const {Colors} = useThemeContext();
  if (!data) return <Text style={[styles.nothing, {color: Colors.TEXT_2}]}>暂无数据</Text>;

  const {basic_info: info, contacts, updated_at} = data;
  return (
    <View style={styles.report}>
      <View style={styles.header}>
        <Text role="heading" aria-level={1} style={[styles.title, {color: Colors.TEXT_1}]}>
          {info?.name || data.query_company_name || '企业信息'}
        </Text>
        <Text style={[styles.text, {color: Colors.TEXT_2}]}>Tendata 企业数据报告</Text>
      </View>
      {info && <BasicInfo info={info} />}
      {info && <ContactMethods info={info} />}
      <Card title="贸易统计">
        <View style={styles.tiles}>
          <Total label="进口交易" count={info?.totalImportTrades} look={IMPORT} />
          <Total label="出口交易" count={info?.totalExportTrades} look={EXPORT} />
        </View>
      </Card>
      {!!contacts?.length && (
        <Card title="联系人信息">
          <PagedList items={contacts} renderItem={renderContact} />
        </Card>
      )}
      {!!data.trade_data?.length && <TradeLists trades={data.trade_data} />}
      <Text style={[styles.footer, {color: Colors.TEXT_2}]}>
        数据更新时间: {updated_at ? formatDayAndTime(updated_at) : '未知'}
      </Text>
    </View>
  );
}

const renderContact = (contact: TendataContact) => <Contact {...contact} />;

function BasicInfo({info}: {info: TendataBasicInfo}) {
  const fields = [
    ['公司名称', info.name || info.localName],
    ['业务地址', info.businessAddress],
    ['国家', info.country],
    ['行业', info.industry],
    ['状态', info.status],
    ['成立日期', info.incorporationDate && formatDay(info.incorporationDate)],
    ['网站', info.website],
    ['税号', info.taxNo],
    ['欧盟VAT号', info.europeanVatNo],
  ] as const;
  return (
    <Card title="基本信息">
      {fields.map(([label, value]) => !!value && <Field key={label} label={label} value={value} />)}
      {!!info.businessDesc && <Field label="业务描述" value={info.businessDesc} isBelow />}
    </Card>
  );
}

const CONTACT_WAYS = [
  ['电话', /^phone$/],
  ['传真', /^fax$/],
  // Written in several ways.
  ['邮箱', /mail/i],
] as const;

function ContactMethods({info}: {info: TendataBasicInfo}) {
  const ways = CONTACT_WAYS.flatMap(([label, kind]) => {
    const found = (info.contactMethods ?? []).filter(({type, value}) => kind.test(type) && value);
    return found.length > 0 ? (
      <Field key={label} label={label} value={found.map(({value}) => value).join('\n')} />
    ) : (
      []
    );
  });
  return ways.length > 0 && <Card title="联系方式">{ways}</Card>;
}

function Total({
  label,
  count,
  look,
}: {
  label: string;
  count?: number;
  look: Record<keyof typeof IMPORT, string>;
}) {
  const {Colors} = useThemeContext();
  return (
    <View accessible style={[styles.tile, {backgroundColor: look.backgroundColor}]}>
      <Text style={[styles.count, {color: look.color}]}>{groupDigits(count || 0)}</Text>
      <Text style={[styles.text, {color: Colors.TEXT_2}]}>{label}</Text>
    </View>
  );
}

function TradeLists({trades}: {trades: TendataTrade[]}) {
  // Separated once, so that turning a page costs the same however many records there are.
  const [imports, exports] = useMemo(
    () => (['imports', 'exports'] as const).map(catalog => trades.filter(trade => trade.catalog === catalog)),
    [trades],
  );
  return (
    <Card title="贸易数据">
      <View style={styles.lists}>
        <TradeList title="进口记录" trades={imports} color={IMPORT.color} />
        <TradeList title="出口记录" trades={exports} color={EXPORT.color} />
      </View>
    </Card>
  );
}

interface TradeListProps {
  title: string;
  trades: TendataTrade[] | undefined;
  color: string;
}

function TradeList({title, trades = [], color}: TradeListProps) {
  if (trades.length === 0) return null;
  return (
    <View role="group" aria-label={title} style={styles.list}>
      <Text role="heading" aria-level={3} style={[styles.listTitle, {color}]}>
        {title} ({trades.length})
      </Text>
      <PagedList items={trades} renderItem={trade => <TradeRecord trade={trade} color={color} />} />
    </View>
  );
}

const styles = StyleSheet.create({
  nothing: {paddingVertical: 48, textAlign: 'center', fontSize: 14, lineHeight: 20},
  report: {gap: 16},
  header: {gap: 4},
  title: {fontSize: 20, lineHeight: 28, fontWeight: '700'},
  text: {fontSize: 13, lineHeight: 19},
  tiles: {flexDirection: 'row', gap: 12},
  tile: {flex: 1, alignItems: 'center', gap: 2, paddingVertical: 14, borderRadius: 10},
  count: {fontSize: 24, lineHeight: 32, fontWeight: '700', fontVariant: ['tabular-nums']},
  lists: {gap: 28},
  list: {gap: 12},
  listTitle: {fontSize: 14, lineHeight: 20, fontWeight: '600'},
  footer: {textAlign: 'center', fontSize: 12, lineHeight: 18},
});
