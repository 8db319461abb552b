import {ChevronRight, FilePenLine, Tag} from 'lucide-react-native';
import type {ReactNode} from 'react';
import {ScrollView, StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {DoubleQuotes, LabelPlus, SearchMagnifyingGlass} from '@/ui/icons';
import {ms} from '@/ui/tokens';
import {useInsets} from '@/ui/useInsets';

interface CompanyActionBarProps {
  isOwner: boolean;
  /** Questions go to the chat that found the company. */
  isInChat: boolean;
  /** Quotes the company into a chat and puts the text into its composer. */
  onAsk: (presetMessage: string) => void;
  onAssignTags: () => void;
}

/** What the owner can do next with a company. For others the bar stays empty. */
export function CompanyActionBar({isOwner, isInChat, onAsk, onAssignTags}: CompanyActionBarProps) {
  const {Colors} = useThemeContext();
  const {bottom} = useInsets();
  const bar = {paddingBottom: bottom, backgroundColor: Colors.BG_1, borderTopColor: Colors.BORDER_1};
  return (
    <View style={[styles.bar, bar]}>
      {isOwner && (
        <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={styles.actions}>
          <Action
            icon={<DoubleQuotes size={16} color="#fff" />}
            text={isInChat ? '去原对话追问' : '在新对话追问'}
            color="#fff"
            background={Colors.BRAND_1}
            onPress={() => onAsk('')}
          />
          <Action
            icon={<LabelPlus size={16} color={Colors.BRAND_1} />}
            text="标记为"
            color={Colors.BRAND_1}
            end={<ChevronRight size={12} color={Colors.BRAND_1} />}
            onPress={onAssignTags}
          />
          <View style={[styles.divider, {backgroundColor: Colors.BORDER_2}]} />
          <Action
            icon={<SearchMagnifyingGlass size={16} />}
            text="深度背调"
            onPress={() => onAsk('请帮我对以上公司进行一次全面的背景调查')}
          />
          <Action
            icon={<FilePenLine size={16} strokeWidth={1.5} color={Colors.TEXT_1} />}
            text="定制开发信"
            onPress={() => onAsk('请帮我针对以上公司定制对应的开发信')}
          />
          <Action
            icon={<Tag size={16} strokeWidth={1.5} color={Colors.TEXT_1} />}
            text="找同类客户"
            onPress={() => onAsk('请帮我寻找与以上公司类似的潜在客户')}
          />
        </ScrollView>
      )}
    </View>
  );
}

interface ActionProps {
  icon: ReactNode;
  text: string;
  color?: string;
  /** Given, the button is filled and has no frame. */
  background?: string;
  end?: ReactNode;
  onPress: () => void;
}

function Action({icon, text, color, background, end, onPress}: ActionProps) {
  const {Colors} = useThemeContext();
  return (
    <GeneralPressable
      hoverType="opacity"
      hitSlop={{top: 4, bottom: 4}}
      onPress={onPress}
      style={[
        styles.action,
        {backgroundColor: background ?? Colors.BG_1, borderColor: background ?? Colors.BORDER_1},
      ]}
    >
      {icon}
      <Text style={[styles.text, {color: color ?? Colors.TEXT_1}]}>{text}</Text>
      {end}
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  bar: {minHeight: ms(56), borderTopWidth: 1},
  // Close together, so that a phone shows the edge of the fourth and with it that there is more.
  actions: {alignItems: 'center', gap: ms(6), paddingHorizontal: ms(16), paddingVertical: ms(10)},
  action: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: ms(6),
    height: ms(36),
    paddingHorizontal: ms(10),
    borderWidth: 1,
    borderRadius: ms(10),
  },
  text: {fontSize: ms(14), lineHeight: ms(20), fontWeight: '500'},
  divider: {width: 1, height: 14},
});
