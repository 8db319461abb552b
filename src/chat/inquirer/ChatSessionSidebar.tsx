import X from 'lucide-react-native/icons/x';
import {useState} from 'react';
import {ScrollView, StyleSheet, View} from 'react-native';
import {useEscape} from '@/device/input/keys';
import {useOpenInquiry} from '@/state/destinations/useOpenInquiry';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {IconButton} from '@/ui/controls/IconButton';
import {SidePanel} from '@/ui/layout/SidePanel';
import {inquirerValue, isLinked, type InquirerField} from './inquirerFields';
import {InquirerInfoMenu} from './InquirerInfoMenu';
import {InquirerDetails, LinkedInquirer, NoInquirer} from './InquirerSections';
import type {InquirerLink} from './useInquirerLink';

export const INQUIRER_PANEL_WIDTH = 300;
const TITLE = '阿里TM会话';

interface ChatSessionSidebarProps {
  isOpen: boolean;
  link: InquirerLink;
  onCloseSidebar: () => void;
}

/** Beside a wide chat: whether it is about a buyer of the inbox, and about whom. */
export function ChatSessionSidebar({isOpen, link, onCloseSidebar}: ChatSessionSidebarProps) {
  const {Colors} = useThemeContext();
  useEscape(isOpen, onCloseSidebar);
  const width = INQUIRER_PANEL_WIDTH;
  return (
    <SidePanel visible={isOpen} label={TITLE} firstWidth={width} minWidth={width} maxWidth={width}>
      <View style={[styles.header, {borderColor: Colors.BORDER_1}]}>
        <IconButton size={32} aria-label="关闭侧边栏" onPress={onCloseSidebar} style={styles.close}>
          <X size={18} strokeWidth={1.5} color={Colors.TEXT_1} />
        </IconButton>
      </View>
      <Inquirer link={link} />
    </SidePanel>
  );
}

function Inquirer({link}: {link: InquirerLink}) {
  const chat = useNavigationContext(workspace => workspace.selectedConversation);
  // It leads to another page, which takes the chat away and this panel with it.
  const [isOpening, openInquiry] = useOpenInquiry();
  const [field, setField] = useState<InquirerField>();
  return (
    <ScrollView contentContainerStyle={styles.content}>
      {chat && isLinked(chat) ? (
        <>
          <LinkedInquirer
            title={TITLE}
            name={chat.inquirer_name}
            isOpening={isOpening}
            link={link}
            onOpen={() => openInquiry(String(chat.ali_inquirer_id))}
          />
          <InquirerDetails chat={chat} handleOpenInfoMenu={setField} />
        </>
      ) : (
        <NoInquirer title={TITLE} link={link} />
      )}
      <InquirerInfoMenu
        field={field}
        value={field ? inquirerValue(chat, field) : ''}
        onClose={() => setField(undefined)}
      />
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  header: {
    alignItems: 'flex-end',
    justifyContent: 'center',
    height: 48,
    paddingRight: 8,
    borderBottomWidth: 1,
  },
  close: {borderRadius: 8},
  content: {gap: 24, padding: 16},
});
