import {useMemo, type ReactNode} from 'react';
import {ScrollView, StyleSheet, View} from 'react-native';
import {scrollBarRoom} from '@/device/views/scrollBar';
import type {ProspectTag} from '@/state/customers/types';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {FittingRow} from '@/ui/layout/FittingRow';
import {GeneralHorizontalScrollView} from '@/ui/layout/HorizontalScroller';
import {useChosenInView} from '@/ui/layout/useChosenInView';
import {MORE_MENU_SIZE, MoreMenu} from '@/ui/layers/MoreMenu';
import {ms} from '@/ui/tokens';
import {useIsCompact} from '@/ui/useIsCompact';
import {Divider} from '../Divider';
import {CustomChip, FixedChips, type TagFilter} from './filterChips';
import {ManageTagsButton} from './ManageTagsButton';
import {partitionTags} from './tagRules';

interface CustomerProspectTagBarProps extends TagFilter {
  tags: ProspectTag[];
  /** Stands before the chips and does not scroll with them. */
  leadingSlot?: ReactNode;
  /** Only a wide bar has the button: on a narrow screen it is in the page's header. */
  showManageButton?: boolean;
  onPressManage?: () => void;
}

/** Chooses the tag whose companies are listed. */
export function CustomerProspectTagBar({tags, ...bar}: CustomerProspectTagBarProps) {
  const Bar = useIsCompact() ? ScrollingBar : FittingBar;
  const byKind = useMemo(() => partitionTags(tags), [tags]);
  return <Bar {...bar} {...byKind} />;
}

type BarProps = Omit<CustomerProspectTagBarProps, 'tags'> & ReturnType<typeof partitionTags>;

function ScrollingBar({systemTags, customTags, leadingSlot, ...choice}: BarProps) {
  // Whoever comes back finds the list as he had filtered it.
  const {scroller, onStripLayout, noteEntry} = useChosenInView(choice.activeFilterTagId);
  const filter = {...choice, onChipLayout: noteEntry};
  return (
    <View style={styles.bar}>
      {leadingSlot && (
        <>
          <View style={styles.leading}>{leadingSlot}</View>
          <Divider />
        </>
      )}
      <ScrollView
        ref={scroller}
        horizontal
        nestedScrollEnabled
        onLayout={onStripLayout}
        showsHorizontalScrollIndicator={false}
        style={styles.scroller}
        contentContainerStyle={[styles.chips, !!leadingSlot && styles.afterLeading]}
      >
        <FixedChips systemTags={systemTags} {...filter} />
        {customTags.map(tag => (
          <CustomChip key={tag.id} tag={tag} {...filter} />
        ))}
      </ScrollView>
    </View>
  );
}

/** The user's own tags give way to a menu. Where not even the others fit, the row scrolls sideways. */
function FittingBar({
  systemTags,
  customTags,
  leadingSlot,
  showManageButton = true,
  onPressManage,
  ...filter
}: BarProps) {
  const {Colors} = useThemeContext();
  const renderMenu = (others: readonly ProspectTag[]) => (
    <View style={styles.more}>
      <MoreMenu label="更多标签" isMarked={others.some(({id}) => id === filter.activeFilterTagId)}>
        {closeMenu =>
          others.map(tag => (
            <CustomChip
              key={tag.id}
              tag={tag}
              activeFilterTagId={filter.activeFilterTagId}
              onSelectFilter={tagId => {
                filter.onSelectFilter(tagId);
                closeMenu();
              }}
            />
          ))
        }
      </MoreMenu>
    </View>
  );

  return (
    <View
      style={[
        styles.band,
        {paddingRight: scrollBarRoom(), backgroundColor: Colors.BG_1, borderColor: Colors.BORDER_1},
      ]}
    >
      <View style={styles.wideBar}>
        <GeneralHorizontalScrollView
          stickyButtons={false}
          showsHorizontalScrollIndicator={false}
          contentContainerStyle={styles.wideRow}
        >
          {leadingSlot && (
            <>
              <View>{leadingSlot}</View>
              <Divider />
            </>
          )}
          <FixedChips systemTags={systemTags} {...filter} />
          <View style={[styles.rest, {width: MORE_MENU_SIZE + (showManageButton ? MANAGE_ROOM : 0)}]}>
            <FittingRow
              items={customTags}
              keyOf={({id}) => String(id)}
              renderItem={tag => <CustomChip tag={tag} {...filter} />}
              renderMore={renderMenu}
              moreWidth={MORE_MENU_SIZE}
              guessedWidth={72}
              gap={8}
            />
            {showManageButton && (
              <>
                <Divider />
                <ManageTagsButton onPress={onPressManage} />
              </>
            )}
          </View>
        </GeneralHorizontalScrollView>
      </View>
    </View>
  );
}

/** The button with its divider and their gaps. */
const MANAGE_ROOM = 128;

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    width: '100%',
    overflow: 'hidden',
    paddingVertical: ms(4),
  },
  leading: {flexShrink: 0, paddingLeft: ms(12)},
  scroller: {flexGrow: 1, flexShrink: 1, minWidth: 0},
  chips: {alignItems: 'center', gap: 8, paddingHorizontal: ms(12)},
  afterLeading: {paddingLeft: 0},
  band: {borderBottomWidth: 1},
  wideBar: {width: '100%', maxWidth: 1200, alignSelf: 'center', paddingHorizontal: 12},
  wideRow: {flexGrow: 1, height: 47, alignItems: 'center', gap: 8},
  rest: {flexGrow: 1, flexDirection: 'row', alignItems: 'center', gap: 8},
  more: {marginLeft: 'auto'},
});
