import AsyncStorage from '@react-native-async-storage/async-storage';
import {act, render, screen} from '@testing-library/react-native';
import {useEffect} from 'react';
import {Text} from 'react-native';
import {useChatNameForm} from '@/chat/list/useChatNameForm';
import {loadDrafts} from '@/core/drafts/keptDrafts';
import {TagNameDialog} from '@/customers/tags/TagNameDialog';
import {useMailboxForm} from '@/email/accounts/useMailboxForm';
import {useReply} from '@/inquiries/conversation/useReply';
import {useRating} from '@/messages/actions/useRating';
import {MessageSelections} from '@/messages/MessageSelections';
import {useOps} from '@/org/ops/useOps';
import {useProfileForm} from '@/settings/dialog/useProfileForm';
import {createUnsentQuestions} from '@/state/chat/unsentQuestions';
import {useWorkspaceStore} from '@/state/workspace/NavigationProvider';
import {MessageSurroundings} from '@/testing/MessageSurroundings';
import {muteConsole} from '@/testing/muteConsole';
import {signIn, TestServer} from '@/testing/testServer';
import {settle} from '@/testing/testWorkspace';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {usePhoneBindingForm} from '@/web/layout/usePhoneBindingForm';

/** As the version before has stored it. An entry changes only once nobody can come from there any more. */
const STORED = {
  'answer.12.5.0.报给谁？': '采购部',
  'form.boundPhone': {phone: '13900139000'},
  'form.chatName.12': {name: '球阀'},
  'form.feedback.message.77': {tag: 'FAKE', text: '邮箱是错的'},
  'form.mailbox': {providerId: 1, address: 'c@x.cn'},
  'form.nickname': {nickname: '林经理'},
  'form.operations': {name: '宁波阀门'},
  'form.tag.0': '重点',
  'inquiryReply.A': 'Dear Anna',
  'question.chat12.1767600000000-0.5': {
    text: '继续',
    quotes: [{type: 'company_basic', id: 9, display_name: 'Nordwind'}],
    files: [{key: 'chat-image/u1/12/a.png', mime_type: 'image/png'}],
    askedAfter: 2,
  },
};

const nothing = () => undefined;
const never = () => new Promise<undefined>(nothing);

function Forms() {
  const workspace = useWorkspaceStore();
  const {sheet} = useRating(never, 'message.77', {startsOpen: true});
  const texts = [
    usePhoneBindingForm(nothing).phone,
    useChatNameForm({chat: {id: 12, name: '阀门'}, store: never, onClose: nothing}).name,
    sheet.tag,
    sheet.text,
    useMailboxForm({added: nothing, failed: nothing}).address,
    useProfileForm(true, nothing).nickname,
    useOps().form.name,
    useReply().text,
  ];
  useEffect(() => workspace.setState({selectedAliInquirer: {ali_inquirer_id: 'A'} as never}), [workspace]);
  return (
    <>
      <Text>{texts.join(' ')}</Text>
      <TagNameDialog
        {...{visible: true, title: '', confirmText: '', isBusy: false, onClose: nothing, onConfirm: nothing}}
      />
      <MessageSelections
        {...{index: 0, message_id: 5, chat_id: 12, payload: {message: '报给谁？', allow_text_input: true}}}
        setMessages={nothing}
      />
    </>
  );
}

it('finds all that was written in the version before', async () => {
  muteConsole();
  new TestServer().replyWith({}, 500);
  await signIn('T1');
  const entries = Object.entries(STORED);
  for (const [key, value] of entries)
    await AsyncStorage.setItem(`quenmark.user.draft.${key}`, JSON.stringify({value}));
  await loadDrafts('u1');
  render(
    <ColorThemeProvider>
      <MessageSurroundings>
        <Forms />
      </MessageSurroundings>
    </ColorThemeProvider>,
  );
  await act(settle);
  const typed = '13900139000 球阀 FAKE 邮箱是错的 c@x.cn 林经理 宁波阀门 Dear Anna';
  expect(screen.getByText(typed)).toBeTruthy();
  for (const text of ['重点', '采购部']) expect(screen.getByDisplayValue(text)).toBeTruthy();
  expect(createUnsentQuestions().of(12)).toEqual([STORED['question.chat12.1767600000000-0.5']]);
});
