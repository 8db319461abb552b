import {createContext, use, type PropsWithChildren} from 'react';
import {Pressable, ScrollView, StyleSheet, Text, View} from 'react-native';
import type {BuyerActivity} from '@/api/inquirers';
import {Picture} from '@/device/views/Picture';
import type {MobileNavigation} from '@/navigation/navigate';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralMobileHeader} from '@/ui/layout/GeneralMobileHeader';
import {LeftReturn} from '@/ui/icons';
import {font, ms, palette} from '@/ui/tokens';
import {useInsets} from '@/ui/useInsets';
import {StatusLine} from '@/ui/states/StatusLine';
import {useIsCompact} from '@/ui/useIsCompact';
import {useCustomerInfo} from './customer/useCustomerInfo';
import {pageAddress} from './pageAddress';
import {useBackToConversation} from './useBackToConversation';

/** Stands for what is not known: or not yet, while the inbox page is being read. */
const Unknown = createContext('-');

type Value = string | null | undefined;

/** The buyer's card and what he did on the marketplace lately, as the inbox page has shown them. */
export function MobileTmMenu({navigation}: {navigation?: MobileNavigation}) {
  const {getColor} = useThemeContext();
  const {bottom} = useInsets();
  const isCompact = useIsCompact();
  const goBack = useBackToConversation(navigation);
  const {customer, isReading} = useCustomerInfo();
  const card = [styles.card, {backgroundColor: getColor('ali_menu_card_bg')}];

  return (
    <View style={styles.screen}>
      <GeneralMobileHeader
        title="客户信息"
        showBackButton={isCompact}
        backIcon={<LeftReturn />}
        onBackPress={goBack}
      />
      <ScrollView contentContainerStyle={[styles.content, {paddingBottom: ms(24) + bottom}]}>
        {/* Of one height whatever it says, so that no line moves. */}
        <StatusLine
          isBusy={isReading}
          fontSize={font.xs}
          text={isReading ? '正在读取国际站的客户信息...' : undefined}
          style={styles.status}
        />
        <Unknown value={isReading ? '…' : '-'}>
          <View style={card}>
            <Row label="公司" value={customer?.company} />
            <Row label="国家" value={customer?.country} />
            <Row label="邮箱" value={customer?.email} />
            <Row label="注册时间" value={customer?.registered_at} />
            <Row label="买家标签">{customer?.tags.length ? <Tags tags={customer.tags} /> : undefined}</Row>
          </View>
          <View style={[styles.separator, {backgroundColor: getColor('ali_menu_separator')}]} />
          <Text role="heading" style={[styles.text, styles.strong, {color: getColor('ali_menu_info_value')}]}>
            近90天站内行为（数据为T+2）
          </Text>
          <View style={card}>
            <Activity activity={customer?.activity_90_days} />
          </View>
        </Unknown>
      </ScrollView>
    </View>
  );
}

function Activity({activity}: {activity: BuyerActivity | undefined}) {
  const isCompact = useIsCompact();
  const {summary, totalTransactions: trade} = activity ?? {};
  const figures = [
    {label: '订单总数', value: trade?.totalTransactions},
    {label: '订单总金额', value: trade?.totalTransactionVolumeUsd},
    {label: '交易供应商数', value: trade?.disputes},
  ];
  return (
    <>
      <Row label="浏览产品数" value={summary?.productViews} />
      <Row label="有效询盘" value={summary?.validInquiries} />
      <Row label="有效RFQ数" value={summary?.validRfqs} />
      <Row label="登录天数" value={summary?.loginDays} />
      <Row label="垃圾询盘数" value={summary?.spamInquiries} />
      <Row label="被加为黑名单数" value={summary?.blacklisted} />
      <Row label="最近搜索" value={activity?.recentSearches} />
      <Row label="最常采购行业" value={activity?.preferredIndustries} />
      <Label text="最近询盘产品" />
      <Thumbnails addresses={activity?.latestProductInquiriesImages ?? []} />
      <Label text="累计线上交易" />
      {isCompact ? (
        <FigureCells figures={figures} />
      ) : (
        figures.map(figure => <Row key={figure.label} {...figure} />)
      )}
    </>
  );
}

function Label({text}: {text: string}) {
  const {getColor} = useThemeContext();
  return <Text style={[styles.text, {color: getColor('ali_menu_info_lable')}]}>{text}</Text>;
}

function Row({label, value, children}: PropsWithChildren<{label: string; value?: Value}>) {
  const unknown = use(Unknown);
  const {getColor} = useThemeContext();
  return (
    <View testID="customer-fact" style={styles.row}>
      <Label text={label} />
      {children ?? (
        <Text selectable style={[styles.text, styles.value, {color: getColor('ali_menu_info_value')}]}>
          {value || unknown}
        </Text>
      )}
    </View>
  );
}

function Tags({tags}: {tags: readonly string[]}) {
  const {getColor} = useThemeContext();
  const colors = {
    color: getColor('ali_menu_info_value'),
    backgroundColor: getColor('ali_menu_tag_container'),
  };
  return (
    <View style={styles.tags}>
      {tags.map((tag, place) => (
        <Text key={place} style={[styles.tag, colors]}>
          {tag}
        </Text>
      ))}
    </View>
  );
}

function Thumbnails({addresses}: {addresses: readonly string[]}) {
  const unknown = use(Unknown);
  const {Colors, getColor} = useThemeContext();
  return (
    <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={styles.thumbnails}>
      {addresses.length === 0 && (
        <Text style={[styles.text, {color: getColor('ali_menu_info_value')}]}>{unknown}</Text>
      )}
      {addresses.map((address, place) => (
        // It answers a touch and leads nowhere, so the keyboard passes it by.
        <Pressable
          key={place}
          accessible={false}
          tabIndex={-1}
          style={({pressed}) => pressed && styles.pressed}
        >
          <Picture
            source={{uri: pageAddress(address)}}
            accessibilityLabel="询盘产品"
            style={[styles.thumbnail, {backgroundColor: Colors.BG_3}]}
          />
        </Pressable>
      ))}
    </ScrollView>
  );
}

function FigureCells({figures}: {figures: {label: string; value: Value}[]}) {
  const unknown = use(Unknown);
  const {getColor} = useThemeContext();
  return (
    <View style={styles.cells}>
      {figures.map(({label, value}, place) => (
        <View
          key={label}
          testID="customer-fact"
          style={[styles.cell, place === 1 && styles.ruled, {borderColor: getColor('ali_menu_separator')}]}
        >
          <Label text={label} />
          <Text style={[styles.text, styles.strong, styles.figure, {color: getColor('ali_menu_info_value')}]}>
            {value || unknown}
          </Text>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: {flex: 1, backgroundColor: palette.bg_1},
  content: {gap: ms(16), paddingHorizontal: ms(16)},
  status: {height: ms(20), marginBottom: -ms(8)},
  card: {gap: ms(14), padding: ms(16), borderRadius: 12},
  separator: {height: 1},
  row: {flexDirection: 'row', gap: ms(16)},
  text: {fontSize: font.sm, lineHeight: ms(20)},
  strong: {fontWeight: '600'},
  value: {flex: 1, minWidth: 0, textAlign: 'right'},
  tags: {flex: 1, flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'flex-end', gap: 6},
  tag: {maxWidth: '100%', paddingHorizontal: 8, borderRadius: 6, fontSize: font.xs, lineHeight: ms(20)},
  thumbnails: {gap: 8},
  thumbnail: {width: 73.75, height: 73.75, borderRadius: 8},
  pressed: {opacity: 0.7},
  cells: {flexDirection: 'row', justifyContent: 'space-evenly'},
  cell: {width: '30%', alignItems: 'center', justifyContent: 'center', gap: 6, minHeight: ms(76)},
  ruled: {borderLeftWidth: 1, borderRightWidth: 1},
  figure: {maxWidth: '100%', textAlign: 'center'},
});
