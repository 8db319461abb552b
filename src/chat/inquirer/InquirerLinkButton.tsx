import {StyleSheet, Text} from 'react-native';
import {RepeatedGlyph} from '@/device/views/RepeatedGlyph';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {IconButton} from '@/ui/controls/IconButton';
import {AliTM} from '@/ui/icons';
import {isLinked} from './inquirerFields';

/** Tells in a chat's header whether the chat has an inquirer, and leads to that link. */
export function InquirerLinkButton({onPress}: {onPress: () => void}) {
  const {Colors} = useThemeContext();
  const hasLink = useNavigationContext(workspace => isLinked(workspace.selectedConversation));
  return (
    <IconButton
      size={36}
      aria-label={hasLink ? '已关联阿里TM' : '未关联阿里TM'}
      hitSlop={4}
      onPress={() => onPress()}
      style={{backgroundColor: Colors.BG_2}}
    >
      <RepeatedGlyph look={`inquirer ${Colors.TEXT_1}`}>
        <AliTM size={24} color={Colors.TEXT_1} />
      </RepeatedGlyph>
      <Text style={[styles.status, {color: Colors.TEXT_3}]}>{hasLink ? '已关联' : '未关联'}</Text>
    </IconButton>
  );
}

const styles = StyleSheet.create({
  status: {position: 'absolute', bottom: -6, width: 48, fontSize: 10, lineHeight: 12, textAlign: 'center'},
});
