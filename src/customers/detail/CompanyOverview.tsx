import {Image} from 'expo-image';
import {Fragment, useMemo, type ReactNode} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {countryFlagMap} from '@/ui/pictures/CountryFlag';
import {Mail, Phone} from '@/ui/icons';
import {openAndTell} from '@/ui/openAndTell';
import {ms} from '@/ui/tokens';
import type {ProspectCompany} from '@/state/customers/types';
import {getCompanyTypeLabel} from '../cards/companyLabels';
import {countryNameOf} from '../countryName';

const NETWORKS = ['facebook', 'linkedin', 'twitter', 'instagram', 'crunchbase', 'whatsapp'] as const;

const textOr = (text: string | null | undefined): string => text?.trim() || '-';

const joined = (texts: readonly unknown[] | null | undefined): string =>
  (texts ?? [])
    .map(text => String(text ?? '').trim())
    .filter(Boolean)
    .join(', ') || '-';

/** Of WhatsApp often no more is known than an international number. */
function whatsAppAddress(text: string): string {
  const [, number] = /^(?:\+|00)?([1-9]\d{6,14})$/.exec(text.replace(/[\s().-]/g, '')) ?? [];
  return number ? `https://wa.me/${number}` : text;
}

/** The company's profile, in two columns where they fit. */
export function CompanyOverview({company}: {company: ProspectCompany}) {
  const {domain} = company;
  return (
    <View style={styles.columns}>
      <View style={styles.column}>
        <Line label="公司名称">{company.display_name || '-'}</Line>
        <Line label="客户类型">{getCompanyTypeLabel(company.prospect_type) || '-'}</Line>
        <Line label="官网">
          {domain ? <WebLink text={domain} address={`https://${domain}`} isPlain /> : '-'}
        </Line>
        <Line label="员工规模">{textOr(company.employees)}</Line>
        <Line label="核心产业">{textOr(company.industry)}</Line>
        <Country code={company.country_code} />
        <Line label="地址">{textOr(company.location)}</Line>
      </View>
      <View style={styles.column}>
        <Line label="公司电话" icon={<Phone size={14} />}>
          {textOr(company.phone)}
        </Line>
        <Line label="公司通用邮箱" icon={<Mail size={14} />}>
          {joined(company.email_addresses)}
        </Line>
        <Line label="公司标签">{joined(company.key_words)}</Line>
        <SocialLinks company={company} />
      </View>
    </View>
  );
}

function Country({code: stored}: {code: ProspectCompany['country_code']}) {
  const code = stored?.trim().toLowerCase() ?? '';
  const flag = countryFlagMap[code];
  return (
    <Line
      label="国家"
      mark={flag && <Image accessibilityLabel="" source={flag} contentFit="contain" style={styles.flag} />}
    >
      {(countryNameOf(code) ?? (code && stored)) || '-'}
    </Line>
  );
}

function SocialLinks({company}: {company: ProspectCompany}) {
  const links = useMemo(
    () =>
      NETWORKS.flatMap(network => {
        const address = company[network]?.trim();
        return address
          ? [{network, address: network === 'whatsapp' ? whatsAppAddress(address) : address}]
          : [];
      }),
    [company],
  );
  return (
    <Line label="社媒平台">
      {links.length === 0
        ? '-'
        : links.map(({network, address}, position) => (
            <Fragment key={network}>
              {position > 0 && ', '}
              <WebLink text={network} address={address} />
            </Fragment>
          ))}
    </Line>
  );
}

interface WebLinkProps {
  text: string;
  address: string;
  isPlain?: boolean;
}

function WebLink({text, address, isPlain = false}: WebLinkProps) {
  const {Colors} = useThemeContext();
  return (
    <Text
      role="link"
      onPress={() => void openAndTell(address)}
      style={[styles.link, !isPlain && {color: Colors.BRAND_1}]}
    >
      {text}
    </Text>
  );
}

interface LineProps {
  label: string;
  icon?: ReactNode;
  /** Stands before the value. */
  mark?: ReactNode;
  children: ReactNode;
}

function Line({label, icon, mark, children}: LineProps) {
  const {Colors} = useThemeContext();
  return (
    <View style={styles.line}>
      <View style={styles.label}>
        {icon}
        <Text numberOfLines={2} style={[styles.labelText, {color: Colors.TEXT_2}]}>
          {label}
        </Text>
      </View>
      {mark}
      <Text selectable style={[styles.value, {color: Colors.TEXT_1}]}>
        {children}
      </Text>
    </View>
  );
}

const COLUMN = 272;

const styles = StyleSheet.create({
  // Side by side from twice the least width and the gap on, that is from 576.
  columns: {flexDirection: 'row', flexWrap: 'wrap', columnGap: 32, rowGap: ms(12)},
  column: {flexGrow: 1, flexShrink: 1, flexBasis: COLUMN, gap: ms(12)},
  line: {flexDirection: 'row', alignItems: 'flex-start', gap: ms(6)},
  label: {flexDirection: 'row', alignItems: 'center', gap: ms(4), width: 114},
  labelText: {flexShrink: 1, fontSize: ms(14), lineHeight: ms(20)},
  // A long name without blanks breaks instead of widening the line, and a short Arabic one stays beside its label.
  value: {flexShrink: 1, minWidth: 0, fontSize: ms(14), lineHeight: ms(20)},
  flag: {width: 16, height: 16, marginTop: ms(2)},
  link: {textDecorationLine: 'underline'},
});
