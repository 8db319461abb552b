import type {PropsWithChildren} from 'react';
import {StyleSheet, Text, View, type StyleProp, type ViewStyle} from 'react-native';
import {OUT_OF_ROOM} from '@/device/repairs/outOfRoom';
import type {ProspectCompany} from '@/state/customers/types';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable, type GeneralPressableProps} from '@/ui/GeneralPressable';
import {Ellipse4} from '@/ui/icons';
import {openAndTell} from '@/ui/openAndTell';
import {ms, OUTER_OUTLINE} from '@/ui/tokens';
import {getPriorityGrade} from './companyLabels';
import type {CompanyCard} from './useCompanyCard';

/** For a surface that keyboards and screen readers pass by. They get at the controls inside. */
export const PASSED_BY = {role: 'none', accessible: false, tabIndex: -1} as const;

/**
 * A control of a card. In batch mode it only looks like one, and the row takes every touch. It stays the same kind of
 * element: with another one, each change of the mode would build all cards anew.
 */
export const CardControl = ({card, ...control}: GeneralPressableProps & {card: CompanyCard}) => (
  <GeneralPressable {...control} {...(card.selectionMode && PASSED_BY)} />
);

export function UnreadDot({company}: {company: ProspectCompany}) {
  if (company.is_read === true) return null;
  return (
    <View role="img" aria-label="未读">
      <Ellipse4 />
    </View>
  );
}

/** Takes what the company's name leaves, so that what follows stands in one column on all cards. */
export function AddressRoom({children}: PropsWithChildren) {
  return (
    <View {...OUT_OF_ROOM} style={styles.addressRoom}>
      <View style={styles.firstLine} />
      <View style={styles.address}>{children}</View>
    </View>
  );
}

export function DomainLink({card, style}: {card: CompanyCard; style: StyleProp<ViewStyle>}) {
  const {Colors} = useThemeContext();
  const {domain} = card.company;
  return (
    <CardControl
      card={card}
      role={domain ? 'link' : 'none'}
      tabIndex={domain ? 0 : -1}
      hoverType="opacity"
      hitSlop={10}
      onPress={() => domain && void openAndTell(`https://${domain}`)}
      style={[OUTER_OUTLINE, style]}
    >
      <Text numberOfLines={1} style={[styles.domain, {color: Colors.TEXT_2}, !!domain && styles.underlined]}>
        {domain || '-'}
      </Text>
    </CardControl>
  );
}

export function Grade({priority}: Pick<ProspectCompany, 'priority'>) {
  const {Colors} = useThemeContext();
  const grade = getPriorityGrade(priority);
  if (!grade) return null;
  return <Text style={[styles.grade, {color: Colors[grade.color]}]}>{grade.label}</Text>;
}

const styles = StyleSheet.create({
  addressRoom: {flex: 1, height: 28, flexDirection: 'row', flexWrap: 'wrap', overflow: 'hidden'},
  firstLine: {height: 28},
  // With less room than this it would say nothing, and drops below the first line.
  address: {flexGrow: 1, flexBasis: 96, height: 28, flexDirection: 'row', alignItems: 'center', gap: 8},
  domain: {fontSize: ms(12), lineHeight: ms(18)},
  underlined: {textDecorationLine: 'underline'},
  grade: {flexShrink: 0, fontSize: ms(13), lineHeight: ms(18), fontWeight: '700'},
});
