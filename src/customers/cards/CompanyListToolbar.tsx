import ChevronDown from 'lucide-react-native/icons/chevron-down';
import {useState, type ReactNode} from 'react';
import {ActivityIndicator, StyleSheet, Text, View} from 'react-native';
import {groupDigits} from '@/core/groupDigits';
import type {LoadPhase} from '@/core/loadPhase';
import {askedSelections} from '@/state/customers/askedSelections';
import {COMPANY_LIST_SORT_OPTIONS, getCompanyListSortLabel} from '@/state/customers/companySorting';
import {useCustomerContext} from '@/state/customers/CustomerProvider';
import type {ProspectCompany} from '@/state/customers/types';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {isReadingOthers} from '@/state/workspace/roles';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {DoubleQuotes, LabelPlus, SelectMultiple, ShareIOSExport, SortAscending} from '@/ui/icons';
import {GeneralPopover} from '@/ui/layers/GeneralPopover';
import {ms, PANEL_SHADOW} from '@/ui/tokens';
import {useIsCompact} from '@/ui/useIsCompact';
import {Divider} from '../Divider';
import {EndBatchButton} from '../EndBatchButton';
import {TickBox} from '../TickBox';
import {useSelectAll} from './useSelectAll';

/** Above a list of companies: the way into batch mode, and the order of the rows. */
export function CompanyListToolbar({onStartBatch}: {onStartBatch: () => void}) {
  const {Colors} = useThemeContext();
  const isCompact = useIsCompact();
  return (
    <View style={styles.bar}>
      <GeneralPressable hoverType="opacity" hitSlop={8} onPress={onStartBatch} style={styles.plain}>
        <SelectMultiple size={20} />
        <Text style={[styles.text, {color: Colors.TEXT_1}]}>批量操作</Text>
      </GeneralPressable>
      <View style={styles.group}>
        <FramedButton
          icon={<ShareIOSExport size={18} />}
          label="导出表格"
          text={isCompact ? undefined : '导出表格'}
          onPress={onStartBatch}
        />
        <SortButton />
      </View>
    </View>
  );
}

function SortButton() {
  const {Colors} = useThemeContext();
  const isCompact = useIsCompact();
  const [isOpen, setIsOpen] = useState(false);
  const mode = useCustomerContext(customers => customers.companyListSortMode);
  const setMode = useCustomerContext(customers => customers.setCompanyListSortMode);
  return (
    <GeneralPopover
      visible={isOpen}
      onOpenChange={setIsOpen}
      placement="bottom-start"
      offset={4}
      contentStyle={[styles.menu, {backgroundColor: Colors.BG_1, borderColor: Colors.BORDER_1}]}
      content={COMPANY_LIST_SORT_OPTIONS.map(({value, label}) => {
        const isChosen = value === mode;
        return (
          <GeneralPressable
            key={value}
            role="radio"
            aria-checked={isChosen}
            onPress={() => {
              setMode(value);
              setIsOpen(false);
            }}
            style={[
              styles.option,
              !isCompact && styles.lowOption,
              isChosen && {backgroundColor: Colors.BRAND_10},
            ]}
          >
            <Text
              style={[
                styles.text,
                {color: Colors.TEXT_1},
                isChosen && styles.chosen,
                isChosen && {color: Colors.BRAND_1},
              ]}
            >
              {label}
            </Text>
          </GeneralPressable>
        );
      })}
    >
      <FramedButton
        icon={<SortAscending size={18} />}
        label={`排序：${getCompanyListSortLabel(mode)}`}
        {...(!isCompact && {
          text: getCompanyListSortLabel(mode),
          end: <ChevronDown size={14} color={Colors.TEXT_2} />,
        })}
        isExpanded={isOpen}
        onPress={() => setIsOpen(open => !open)}
      />
    </GeneralPopover>
  );
}

const isOthers = (company: ProspectCompany | undefined, userId: string | null) =>
  Boolean(company?.user_id) && company?.user_id !== userId;

interface BatchToolbarProps {
  companies: ProspectCompany[];
  phase: LoadPhase;
  onRetry: () => unknown;
  question: string;
  /** How many companies there are to read, with those that a filter hides. */
  total?: number;
  onAddTags: () => void;
  onQuote?: (companies: ProspectCompany[]) => void;
  /** Absent where the page's header leads out of batch mode. */
  onEnd?: () => void;
}

/** What can be done with the selected companies, those of other lists included. */
export function BatchToolbar({total, onAddTags, onQuote, onEnd, ...list}: BatchToolbarProps) {
  const {Colors} = useThemeContext();
  const selectedIds = useCustomerContext(customers => customers.selectedCompanyIds);
  const isSelected = useCustomerContext(customers => customers.isCompanySelected);
  const heldCount = useCustomerContext(customers => customers.companies.length);
  const {companies} = list;
  const {press, isWaiting, areAllSelected, shownCount, hiddenCount} = useSelectAll(list);
  // A list holds the companies of one owner. A colleague's chat can also be open without a choice of the member.
  const isOwnView = useNavigationContext(
    workspace => !isReadingOthers(workspace) && !isOthers(companies[0], workspace.ownUserId),
  );
  const isNothingSelected = selectedIds.length === 0;
  const loaded = total ? `${groupDigits(heldCount)}/${groupDigits(total)}` : groupDigits(companies.length);
  const note = isWaiting
    ? heldCount === total
      ? '核对中'
      : `加载 ${loaded}`
    : hiddenCount > 0 && `${groupDigits(hiddenCount)} 家未显示`;

  return (
    <View style={[styles.bar, styles.batch]}>
      <GeneralPressable
        {...(isWaiting ? {'aria-label': '取消全选'} : {role: 'checkbox', 'aria-checked': areAllSelected})}
        hoverType="opacity"
        hitSlop={8}
        disabled={companies.length === 0}
        onPress={press}
        style={styles.plain}
      >
        {isWaiting ? (
          <ActivityIndicator size={16} color={Colors.BRAND_1} />
        ) : (
          <TickBox isTicked={areAllSelected} />
        )}
        <Text style={[styles.text, {color: Colors.TEXT_1}]}>{isWaiting ? '取消' : '全选'}</Text>
      </GeneralPressable>
      <Divider />
      <View role="status">
        <Text style={[styles.text, {color: Colors.TEXT_2}]}>{`已选择 ${selectedIds.length}`}</Text>
        {note && <Text style={[styles.note, {color: Colors.TEXT_2}]}>{note}</Text>}
      </View>
      <View style={styles.group}>
        {isOwnView && (
          <>
            <FramedButton
              icon={<LabelPlus size={14} color={Colors.TEXT_1} />}
              text="标记为"
              disabled={isNothingSelected}
              onPress={onAddTags}
            />
            <FramedButton
              icon={<DoubleQuotes size={14} color={Colors.TEXT_1} />}
              text="追问"
              disabled={shownCount === 0}
              onPress={() => {
                askedSelections.add(selectedIds);
                onQuote?.(companies.filter(({id}) => isSelected(id)));
              }}
            />
          </>
        )}
        <ExportButton companyIds={selectedIds} />
      </View>
      {onEnd && (
        <View style={styles.end}>
          <EndBatchButton onPress={onEnd} />
        </View>
      )}
    </View>
  );
}

/** It can be pressed again while it waits: the selection may be another by then. */
function ExportButton({companyIds}: {companyIds: number[]}) {
  const {Colors} = useThemeContext();
  const exportCompanies = useCustomerContext(customers => customers.exportSelectedCompanies);
  const [running, setRunning] = useState(0);
  /** Such as "2/3", where an export takes several files. */
  const [progress, setProgress] = useState('');
  async function start() {
    setRunning(count => count + 1);
    await exportCompanies(companyIds, (file, files) => setProgress(files > 1 ? `${file}/${files}` : ''));
    setRunning(count => count - 1);
    setProgress('');
  }
  return (
    <FramedButton
      icon={
        running > 0 ? <ActivityIndicator size={16} color={Colors.TEXT_2} /> : <ShareIOSExport size={16} />
      }
      text={progress || '导出'}
      label={`导出 ${progress}`.trim()}
      disabled={companyIds.length === 0}
      onPress={() => void start()}
    />
  );
}

interface FramedButtonProps {
  icon: ReactNode;
  text?: string;
  end?: ReactNode;
  /** What the button is called where it shows no text. */
  label?: string;
  isExpanded?: boolean;
  disabled?: boolean;
  onPress: () => void;
}

function FramedButton({icon, text, end, label, isExpanded, disabled, onPress}: FramedButtonProps) {
  const {Colors} = useThemeContext();
  return (
    <GeneralPressable
      aria-label={label}
      aria-expanded={isExpanded}
      disabled={disabled}
      hitSlop={5}
      onPress={onPress}
      style={[styles.framed, {backgroundColor: Colors.BG_1, borderColor: Colors.BORDER_1}]}
    >
      {icon}
      {text && <Text style={[styles.text, {color: Colors.TEXT_1}]}>{text}</Text>}
      {end}
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    flexWrap: 'wrap',
    gap: ms(4),
    width: '100%',
    maxWidth: 1200,
    alignSelf: 'center',
    minHeight: ms(48),
    paddingHorizontal: ms(12),
    paddingVertical: ms(6),
  },
  // So near that a count of three digits leaves all in one line of a small phone: the list stays where it is.
  batch: {justifyContent: 'flex-start', columnGap: ms(6), rowGap: ms(8)},
  group: {flexDirection: 'row', alignItems: 'center', gap: ms(6)},
  end: {marginLeft: 'auto'},
  plain: {flexDirection: 'row', alignItems: 'center', gap: ms(6), minHeight: ms(32)},
  text: {fontSize: ms(13), lineHeight: ms(18)},
  note: {fontSize: ms(10), lineHeight: ms(14)},
  framed: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: ms(4),
    minWidth: ms(34),
    height: ms(34),
    paddingHorizontal: ms(7),
    borderWidth: 1,
    borderRadius: ms(8),
  },
  menu: {
    minWidth: 180,
    padding: ms(4),
    borderWidth: 1,
    borderRadius: ms(10),
    ...PANEL_SHADOW,
  },
  option: {minHeight: ms(44), justifyContent: 'center', paddingHorizontal: ms(12), borderRadius: ms(8)},
  lowOption: {minHeight: 36},
  chosen: {fontWeight: '600'},
});
