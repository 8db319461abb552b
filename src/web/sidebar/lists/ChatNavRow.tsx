import Ellipsis from 'lucide-react-native/icons/ellipsis';
import EllipsisVertical from 'lucide-react-native/icons/ellipsis-vertical';
import Pencil from 'lucide-react-native/icons/pencil';
import Trash2 from 'lucide-react-native/icons/trash';
import {memo, useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {isPureWeb} from '@/core/platform';
import type {Conversation} from '@/state/workspace/types';
import {isTouchScreen} from '@/device/input/touchScreen';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {Menu, POPOVER_PANEL, RowMenuEntry} from '@/ui/layers/Menu';
import {AnchoredPopover} from './AnchoredPopover';
import {BrowserChatLine, DesktopChatLines, WelcomeLines} from './chatRowContents';

const TRIGGER = 28;
const ROW_GAP = 2;

/** With the gap below it. */
export const chatRowHeight = (): number => (isPureWeb() ? 42 : 64);

export interface ChatRowActions {
  /** The row is being pressed, and its chat may be about to open. */
  touch(chatId: number): unknown;
  select(chat: Conversation): void;
  showMenuOf(chatId: number | undefined): void;
  rename(chat: Conversation): void;
  remove(chat: Conversation): void;
}

interface ChatNavRowProps {
  chat: Conversation;
  isSelected: boolean;
  hasMenu: boolean;
  isMenuOpen: boolean;
  actions: ChatRowActions;
}

/** Who has no pointer to rest on a row, with keys or a finger, gets its menu's button by the focus. */
const isFocusWithoutPointer = () =>
  Boolean(document.activeElement?.matches(':focus-visible')) || isTouchScreen();

export const ChatNavRow = memo(function ChatNavRow({
  chat,
  isSelected,
  hasMenu,
  isMenuOpen,
  actions,
}: ChatNavRowProps) {
  const {Colors} = useThemeContext();
  const [isHovered, setIsHovered] = useState(false);
  const [isFocused, setIsFocused] = useState(false);
  const height = chatRowHeight() - ROW_GAP;
  const trigger = {top: (height - TRIGGER) / 2, right: 4, width: TRIGGER, height: TRIGGER};
  const Dots = isPureWeb() ? Ellipsis : EllipsisVertical;
  const restingColor = isSelected ? Colors.BRAND_10 : undefined;

  return (
    <View role="listitem" style={styles.item}>
      <View
        onPointerEnter={() => setIsHovered(true)}
        onPointerLeave={() => setIsHovered(false)}
        onFocus={() => setIsFocused(isFocusWithoutPointer())}
        onBlur={() => setIsFocused(false)}
      >
        <GeneralPressable
          aria-current={isSelected}
          hoverType="none"
          onPressIn={() => actions.touch(chat.id)}
          onPress={() => actions.select(chat)}
          style={[
            styles.row,
            hasMenu && styles.besideTrigger,
            {height, backgroundColor: isHovered || isMenuOpen ? Colors.BG_HOVER : restingColor},
          ]}
        >
          {isPureWeb() && <BrowserChatLine chat={chat} isSelected={isSelected} />}
          {!isPureWeb() && (chat.id > 0 ? <DesktopChatLines chat={chat} /> : <WelcomeLines />)}
        </GeneralPressable>
        {hasMenu && (
          <GeneralPressable
            aria-label="更多操作"
            aria-haspopup="menu"
            aria-expanded={isMenuOpen}
            onPress={() => actions.showMenuOf(isMenuOpen ? undefined : chat.id)}
            style={[styles.trigger, trigger]}
          >
            {(isHovered || isFocused || isMenuOpen) && <Dots size={16} color={Colors.TEXT_1} />}
          </GeneralPressable>
        )}
      </View>
      <AnchoredPopover
        visible={isMenuOpen}
        anchor={trigger}
        placement="top"
        hasArrow
        onOpenChange={() => actions.showMenuOf(undefined)}
        contentStyle={POPOVER_PANEL}
        content={
          <Menu>
            <RowMenuEntry icon={Pencil} label="编辑名称" onPress={() => actions.rename(chat)} />
            <RowMenuEntry
              icon={Trash2}
              label="删除"
              color={Colors.RED_DARK}
              onPress={() => actions.remove(chat)}
            />
          </Menu>
        }
      />
    </View>
  );
});

const styles = StyleSheet.create({
  item: {paddingBottom: ROW_GAP},
  row: {flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 10, borderRadius: 10},
  // Kept free at all times, so that nothing moves under the pointer.
  besideTrigger: {paddingRight: TRIGGER + 6},
  trigger: {position: 'absolute', alignItems: 'center', justifyContent: 'center', borderRadius: 8},
});
