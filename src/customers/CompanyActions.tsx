import ChevronRight from 'lucide-react-native/icons/chevron-right';
import FilePenLine from 'lucide-react-native/icons/file-pen-line';
import Tag from 'lucide-react-native/icons/tag';
import type {ReactNode} from 'react';
import {StyleSheet, Text} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {DoubleQuotes, LabelPlus, SearchMagnifyingGlass} from '@/ui/icons';
import {ms, palette} from '@/ui/tokens';
import {useIsCompact} from '@/ui/useIsCompact';
import {Divider} from './Divider';

/** The plain quote, and the three requests that come with a text. */
type CompanyRequest = 'followUp' | 'research' | 'letter' | 'similar';

interface CompanyActionsProps {
  followUpText: string;
  onAsk: (request: CompanyRequest) => void;
  onAssignTags: () => void;
}

/** What the owner can do next with a company: buttons for the caller's row. */
export function CompanyActions({followUpText, onAsk, onAssignTags}: CompanyActionsProps) {
  const {Colors} = useThemeContext();
  return (
    <>
      <Action
        icon={<DoubleQuotes size={16} color={palette.white} />}
        text={followUpText}
        color={palette.white}
        background={Colors.BRAND_1}
        onPress={() => onAsk('followUp')}
      />
      <Action
        icon={<LabelPlus size={16} color={Colors.BRAND_1} />}
        text="标记为"
        color={Colors.BRAND_1}
        end={<ChevronRight size={12} color={Colors.BRAND_1} />}
        onPress={onAssignTags}
      />
      <Divider />
      <Action icon={<SearchMagnifyingGlass size={16} />} text="深度背调" onPress={() => onAsk('research')} />
      <Action
        icon={<FilePenLine size={16} strokeWidth={1.5} color={Colors.TEXT_1} />}
        text="定制开发信"
        onPress={() => onAsk('letter')}
      />
      <Action
        icon={<Tag size={16} strokeWidth={1.5} color={Colors.TEXT_1} />}
        text="找同类客户"
        onPress={() => onAsk('similar')}
      />
    </>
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
  const isCompact = useIsCompact();
  return (
    <GeneralPressable
      hoverType={isCompact || background ? 'opacity' : 'color'}
      hitSlop={{top: 4, bottom: 4}}
      onPress={onPress}
      style={[
        styles.action,
        !isCompact && styles.small,
        {backgroundColor: background ?? Colors.BG_1, borderColor: background ?? Colors.BORDER_1},
      ]}
    >
      {icon}
      <Text style={[styles.text, !isCompact && styles.smallText, {color: color ?? Colors.TEXT_1}]}>
        {text}
      </Text>
      {end}
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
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
  small: {height: 32, gap: 4},
  smallText: {fontSize: 13},
});
