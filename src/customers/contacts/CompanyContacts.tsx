import {useMemo, useState} from 'react';
import {ActivityIndicator, StyleSheet, Text, View} from 'react-native';
import {useTimeLabel} from '@/core/clock';
import {EVEN_LINES} from '@/device/views/evenLines';
import type {ProspectCompany} from '@/state/customers/types';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {FishCoinUnderline} from '@/ui/icons';
import {ms} from '@/ui/tokens';
import {useIsCompact} from '@/ui/useIsCompact';
import {useOneTask} from '@/ui/useOneTask';
import {UNLOCK_POINTS, useContactUnlocking, useMiningCheck} from './contactPayments';
import {KeyContactCard} from './KeyContactCard';
import {hasAddress, isForSale, normalizeCompanyKeyContactList, type CompanyKeyContact} from './keyContacts';

/** Where 49 % of the row make a card of 320. */
const TWO_COLUMNS_FROM = 320 / 0.49;

interface CompanyContactsProps {
  company: ProspectCompany;
  /** Only the owner may spend points on the company. */
  isOwner: boolean;
  surfaceBackground: string;
  /** The colour behind the contacts; the lock cover has it too. */
  background: string;
  /** Asks the assistant to look for people to write to. */
  onMineContacts: () => void;
}

/** The people to write to, or the ways to get at them. */
export function CompanyContacts({
  company,
  isOwner,
  surfaceBackground,
  background,
  onMineContacts,
}: CompanyContactsProps) {
  const contacts = useMemo(() => normalizeCompanyKeyContactList(company.key_contact), [company.key_contact]);
  const unlocking = useContactUnlocking(company.id, contacts);
  const locked = contacts.filter(isForSale);
  const open = contacts.filter(contact => !isForSale(contact));
  return (
    <View style={styles.column}>
      {open.length > 0 && <ContactGrid contacts={open} surfaceBackground={surfaceBackground} />}
      {locked.length > 0 && (
        <View style={styles.underCover}>
          <ContactGrid contacts={locked} surfaceBackground={surfaceBackground} isCovered />
          <LockCover unlocking={unlocking} isOwner={isOwner} background={background} />
        </View>
      )}
      {!contacts.some(hasAddress) && (
        <MiningOffer
          hint={contacts.length > 0 ? '联系人邮箱待挖掘' : '联系人待挖掘'}
          companyId={company.id}
          isOwner={isOwner}
          onMineContacts={onMineContacts}
        />
      )}
    </View>
  );
}

interface ContactGridProps {
  contacts: CompanyKeyContact[];
  surfaceBackground: string;
  /** The offer to unlock them lies over them. */
  isCovered?: boolean;
}

function ContactGrid({contacts, surfaceBackground, isCovered = false}: ContactGridProps) {
  const isCompact = useIsCompact();
  const [hasColumns, setHasColumns] = useState(true);
  return (
    <View
      aria-hidden={isCovered}
      importantForAccessibility={isCovered ? 'no-hide-descendants' : 'auto'}
      onLayout={
        isCompact ? undefined : event => setHasColumns(event.nativeEvent.layout.width >= TWO_COLUMNS_FROM)
      }
      style={isCompact ? styles.column : styles.grid}
    >
      {contacts.map((contact, position) => (
        <View key={`${position} ${contact.name}`} style={!isCompact && {width: hasColumns ? '49%' : '100%'}}>
          <KeyContactCard contact={contact} surfaceBackground={surfaceBackground} isCovered={isCovered} />
        </View>
      ))}
    </View>
  );
}

interface MiningOfferProps extends Pick<CompanyContactsProps, 'isOwner' | 'onMineContacts'> {
  hint: string;
  companyId: number;
}

function MiningOffer({hint, companyId, isOwner, onMineContacts}: MiningOfferProps) {
  const {Colors} = useThemeContext();
  const isMissing = useMiningCheck(companyId);
  const {isBusy, run} = useOneTask();
  const mine = () =>
    run(async isStillOpen => {
      if ((await isMissing()) && isStillOpen()) onMineContacts();
    });
  return (
    <View style={styles.centred}>
      <Text style={[styles.hint, {color: Colors.TEXT_1}]}>{hint}</Text>
      {isOwner && (
        <>
          <Text {...EVEN_LINES} style={[styles.note, {color: Colors.TEXT_2}]}>
            挖掘该公司的关键联系人将会产生小鱼干消耗，如果没有找到将不消耗小鱼干。
          </Text>
          <PaidButton text="挖掘联系人" isBusy={isBusy} onPress={() => void mine()} />
        </>
      )}
    </View>
  );
}

/** After this long nobody has to wait before the screen for addresses that he has paid for. */
const AWAITED_FOR_MS = 120_000;

function LockCover({
  unlocking: {isUnlocking, paidAt, unlock},
  isOwner,
  background,
}: {unlocking: ReturnType<typeof useContactUnlocking>} & Pick<
  CompanyContactsProps,
  'isOwner' | 'background'
>) {
  const {Colors} = useThemeContext();
  const isPaid = paidAt !== undefined;
  const hint = useTimeLabel(() => {
    if (!isPaid) return '联系人邮箱待解锁，解锁后可查看完整邮箱。';
    return Date.now() - paidAt < AWAITED_FOR_MS
      ? '正在加载联系人邮箱...'
      : '联系人邮箱已解锁，但暂时没有加载出来，请稍后再来查看。';
  });
  return (
    <View style={[styles.cover, styles.centred, {backgroundColor: background}]}>
      <Text {...EVEN_LINES} style={[styles.hint, {color: Colors.TEXT_1}]}>
        {hint}
      </Text>
      {isOwner && !isPaid && (
        <PaidButton
          text={isUnlocking ? '解锁中...请稍后' : '解锁联系人邮箱'}
          isBusy={isUnlocking}
          onPress={() => void unlock()}
        />
      )}
    </View>
  );
}

interface PaidButtonProps {
  text: string;
  isBusy: boolean;
  onPress: () => void;
}

function PaidButton({text, isBusy, onPress}: PaidButtonProps) {
  const {Colors} = useThemeContext();
  return (
    <GeneralPressable
      aria-busy={isBusy || undefined}
      hoverType="opacity"
      hitSlop={4}
      onPress={onPress}
      style={[styles.button, {borderColor: Colors.YELLOW}, isBusy && styles.busy]}
    >
      {isBusy && <ActivityIndicator size="small" color={Colors.YELLOW} />}
      <Text style={[styles.buttonText, {color: Colors.YELLOW}]}>{text}</Text>
      {!isBusy && (
        <>
          <FishCoinUnderline size={16} color={Colors.YELLOW} />
          <Text style={[styles.buttonText, {color: Colors.YELLOW}]}>{UNLOCK_POINTS}</Text>
        </>
      )}
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  column: {gap: 12},
  grid: {flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', rowGap: 12},
  // Room for the hint and the button, whatever lies under them.
  underCover: {minHeight: ms(96)},
  cover: {...StyleSheet.absoluteFill, borderRadius: ms(8), justifyContent: 'center'},
  centred: {alignItems: 'center', gap: ms(10), paddingVertical: ms(8), paddingHorizontal: ms(12)},
  hint: {fontSize: ms(14), lineHeight: ms(20), textAlign: 'center'},
  note: {fontSize: ms(12), lineHeight: ms(18), textAlign: 'center'},
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: ms(6),
    minHeight: ms(36),
    paddingHorizontal: ms(16),
    borderWidth: 1,
    borderRadius: ms(18),
  },
  busy: {opacity: 0.6},
  buttonText: {fontSize: ms(14), lineHeight: ms(20), fontWeight: '600'},
});
