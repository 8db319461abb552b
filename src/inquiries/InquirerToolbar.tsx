import {LinearGradient} from 'expo-linear-gradient';
import {memo} from 'react';
import {ActivityIndicator, ScrollView, StyleSheet, Text, View, type ViewStyle} from 'react-native';
import {getLocalImageSource} from '@/core/images';
import {Picture} from '@/device/views/Picture';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {font, ms, palette} from '@/ui/tokens';
import {useInsets} from '@/ui/useInsets';
import {useIsCompact} from '@/ui/useIsCompact';
import {MessageInput} from './MessageInput';

/** The chat opens first; reading a whole conversation keeps the inbox page busy for long. */
const FULL_LOAD_DELAY_MS = 1000;

/** The ways from a conversation to the assistant. */
export interface QuickActions {
  onStartInvestigation?: () => void;
  onOptimizeContent?: () => void;
  onDraftReply?: () => void;
  /** Takes the first text of the chat's composer. */
  handleOpenChat?: (text: string) => void;
  /** One of them is under way. */
  isJumping?: boolean;
}

const CHIPS = [
  {label: '客户背调', picture: 'icon/file_search_blue.png', action: 'onStartInvestigation'},
  {label: '优化文案', picture: 'icon/stars_blue.png', action: 'onOptimizeContent'},
  {label: '起草回复', picture: 'icon/edit_blue.png', action: 'onDraftReply'},
] as const;

const FADE = ['rgba(255, 255, 255, 0)', palette.white] as const;

interface InquirerToolbarProps extends QuickActions {
  onScrollToBottom?: () => void;
  /** It grows with the reply and with the attachments. */
  onHeight?: (height: number) => void;
  column?: ViewStyle;
}

/** Floats over the foot of a conversation: the ways to the assistant, and the reply box. */
export const InquirerToolbar = memo(function InquirerToolbar({
  onScrollToBottom,
  onHeight,
  isJumping = false,
  column,
  ...actions
}: InquirerToolbarProps) {
  const {Colors} = useThemeContext();
  const {bottom} = useInsets();
  const isCompact = useIsCompact();
  const aliInquirerId = useNavigationContext(workspace => workspace.selectedAliInquirer?.ali_inquirer_id);
  const loadFullSessionMessages = useNavigationContext(workspace => workspace.loadFullSessionMessages);

  /** The assistant reads what the backend holds, so all of the conversation has to get there. */
  const handOver = (action: (() => void) | undefined) => {
    action?.();
    if (!aliInquirerId) return;
    console.log('[InquirerToolbar] Loading full session messages for selected session:', aliInquirerId);
    setTimeout(() => void loadFullSessionMessages(), FULL_LOAD_DELAY_MS);
  };

  return (
    <View
      onLayout={({nativeEvent}) => onHeight?.(nativeEvent.layout.height)}
      style={[styles.toolbar, column, {paddingBottom: bottom + 10}]}
    >
      <LinearGradient colors={FADE} locations={[0, 0.45]} style={styles.fade} />
      <View style={styles.actions}>
        <ScrollView
          horizontal
          showsHorizontalScrollIndicator={false}
          keyboardShouldPersistTaps="handled"
          style={styles.strip}
          contentContainerStyle={styles.chips}
        >
          {CHIPS.map(({label, picture, action}) => (
            <GeneralPressable
              key={label}
              onPress={() => handOver(actions[action])}
              style={[styles.chip, {borderColor: Colors.BORDER_2}]}
            >
              <Picture
                source={getLocalImageSource(picture)}
                contentFit="contain"
                style={styles.chipPicture}
              />
              <Text style={[styles.label, {color: Colors.TEXT_1}]}>{label}</Text>
            </GeneralPressable>
          ))}
        </ScrollView>
        <GeneralPressable
          aria-label="打开Tessaly对话"
          aria-busy={isJumping}
          hoverType="opacity"
          onPress={() => handOver(() => actions.handleOpenChat?.(''))}
          style={[
            styles.openChat,
            isCompact ? styles.atEdge : styles.round,
            {backgroundColor: Colors.BRAND_1},
          ]}
        >
          {isJumping ? (
            <ActivityIndicator color={palette.white} />
          ) : (
            <Picture
              source={getLocalImageSource('icon/ali_chat_open.png')}
              contentFit="contain"
              style={styles.mascot}
            />
          )}
        </GeneralPressable>
      </View>
      <MessageInput onScrollToBottom={onScrollToBottom} />
    </View>
  );
});

const styles = StyleSheet.create({
  toolbar: {position: 'absolute', left: 0, right: 0, bottom: 0, gap: 6, pointerEvents: 'box-none'},
  // Messages pass under the chips without mixing with their labels. The scroll bar stays free.
  fade: {position: 'absolute', top: 0, right: 12, bottom: 0, left: 12, pointerEvents: 'none'},
  actions: {
    flexDirection: 'row',
    alignItems: 'flex-end',
    justifyContent: 'space-between',
    pointerEvents: 'box-none',
  },
  strip: {flexGrow: 0, flexShrink: 1},
  chips: {gap: 6, paddingLeft: ms(12), paddingRight: 4, paddingVertical: 4},
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    height: ms(36),
    paddingHorizontal: ms(8),
    borderWidth: 1,
    borderRadius: 12,
    backgroundColor: 'rgba(255, 255, 255, 0.9)',
  },
  chipPicture: {width: ms(20), height: ms(20)},
  label: {fontSize: font.sm, lineHeight: ms(20)},
  openChat: {width: 52, height: 52, justifyContent: 'center', marginBottom: 2},
  atEdge: {borderTopLeftRadius: 26, borderBottomLeftRadius: 26, paddingLeft: 9.31},
  round: {alignItems: 'center', marginRight: ms(12), borderRadius: 26},
  mascot: {width: 36.69, height: 36.66},
});
