import {Image} from 'expo-image';
import Mail from 'lucide-react-native/icons/mail';
import {useMemo, type ReactNode} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import type {ProspectCompany} from '@/state/customers/types';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {Box04, User01} from '@/ui/icons';
import {ms} from '@/ui/tokens';
import {normalizeCompanyKeyContactList} from '../contacts/keyContacts';
import {Divider} from '../Divider';
import {getCountryLabel} from './companyLabels';

type CompanyProps = {company: ProspectCompany};

/** What a company does, how large it is, where it is and how many people there are to write to. */
export function CompanyFacts({company}: CompanyProps) {
  return (
    <>
      <FactRow>
        <Industry company={company} />
        <Employees company={company} />
      </FactRow>
      <FactRow>
        <Country code={company.country_code} isInColumn />
        <ContactCount company={company} />
      </FactRow>
    </>
  );
}

/** The same for the caller's one line. */
export function CompanyFactLine({company}: CompanyProps) {
  return (
    <>
      <View style={styles.industry}>
        <Industry company={company} />
      </View>
      <Divided>
        <Employees company={company} />
      </Divided>
      <Divided>
        <Country code={company.country_code} />
      </Divided>
      <Divided>
        <ContactCount company={company} />
      </Divided>
    </>
  );
}

/** A line and what it sets off, which stay together. */
function Divided({children}: {children: ReactNode}) {
  return (
    <View style={styles.divided}>
      <Divider />
      {children}
    </View>
  );
}

const Industry = ({company}: CompanyProps) => <Fact icon={<Box04 size={14} />} text={company.industry} />;
const Employees = ({company}: CompanyProps) => <Fact icon={<User01 size={14} />} text={company.employees} />;

function ContactCount({company: {key_contact}}: CompanyProps) {
  const {Colors} = useThemeContext();
  const count = useMemo(() => normalizeCompanyKeyContactList(key_contact).length, [key_contact]);
  return (
    <Fact
      icon={<Mail size={13} strokeWidth={1.5} color={Colors.TEXT_2} />}
      text={count > 0 ? String(count) : '-'}
      label={`${count} 位联系人`}
    />
  );
}

function FactRow({children: [left, right]}: {children: [ReactNode, ReactNode]}) {
  return (
    <View style={styles.row}>
      <View style={styles.wide}>{left}</View>
      <Divider />
      <View style={styles.narrow}>{right}</View>
    </View>
  );
}

interface FactProps {
  icon?: ReactNode;
  /** Keeps the icon's room also without one. */
  isInColumn?: boolean;
  text: string | null | undefined;
  /** For screen readers, where the text alone would not tell. */
  label?: string;
}

function Fact({icon, isInColumn = false, text, label}: FactProps) {
  const {Colors} = useThemeContext();
  return (
    <View style={styles.fact}>
      {(!!icon || isInColumn) && <View style={styles.icon}>{icon}</View>}
      <Text numberOfLines={1} aria-label={label} style={[styles.text, {color: Colors.TEXT_1}]}>
        {text || '-'}
      </Text>
    </View>
  );
}

function Country({code, isInColumn}: {code: ProspectCompany['country_code']; isInColumn?: boolean}) {
  const {name, flagImage, flagEmoji} = useMemo(() => getCountryLabel(code), [code]);
  const image = flagImage && (
    <Image accessibilityLabel="" source={flagImage} contentFit="contain" style={styles.flag} />
  );
  return (
    <Fact
      icon={image || (flagEmoji && <Text style={styles.emoji}>{flagEmoji}</Text>)}
      isInColumn={isInColumn}
      text={name}
    />
  );
}

const styles = StyleSheet.create({
  row: {flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between'},
  wide: {width: '67%', flexShrink: 1},
  // Has room for "5001-10000" on every phone: half a number would be another number.
  narrow: {width: '27%', minWidth: ms(94)},
  // The one fact of any length.
  industry: {flexShrink: 1, maxWidth: 200, height: 24, justifyContent: 'center'},
  divided: {flexDirection: 'row', alignItems: 'center', gap: 8, height: 24},
  fact: {flexDirection: 'row', alignItems: 'center', gap: ms(6)},
  // As wide as a flag and kept without one, so that the texts below each other begin at one line.
  icon: {flexShrink: 0, width: 16, alignItems: 'center'},
  text: {flexShrink: 1, fontSize: ms(13), lineHeight: ms(18)},
  flag: {width: 16, height: 16},
  emoji: {fontSize: 14, lineHeight: ms(18)},
});
