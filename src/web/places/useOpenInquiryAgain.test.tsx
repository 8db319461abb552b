import {act, render} from '@testing-library/react-native';
import {PlacesContext} from '@/navigation/place/PlacesContext';
import type {OpenPart, Places} from '@/navigation/place/places';
import {setOneTalkLoggedIn} from '@/onetalk/loginState';
import {registerOneTalkAPI, unregisterOneTalkAPI} from '@/onetalk/registry';
import {WorkspaceContext} from '@/state/workspace/NavigationContext';
import {muteConsole} from '@/testing/muteConsole';
import {sessionRow, TestInbox} from '@/testing/testInbox';
import {json, signIn, TestServer} from '@/testing/testServer';
import {createTestWorkspace, settle} from '@/testing/testWorkspace';
import {useOpenInquiryAgain} from './useOpenInquiryAgain';

function Page() {
  useOpenInquiryAgain();
  return null;
}

/** The page was left with this buyer open. */
const placesWith = (aliInquirerId: string) =>
  ({
    follow(_name: string, part: OpenPart) {
      part.show({key: aliInquirerId, aliInquirerId, view: 'detail'} as never);
      return () => undefined;
    },
    noteOpened: () => undefined,
  }) as unknown as Places;

const ORDER = [...'ABCDEFG'];

describe('a buyer far down the list', () => {
  let page: TestInbox;
  let workspace: ReturnType<typeof createTestWorkspace>;
  let stopListening: () => void;
  const openId = () => workspace.store.getState().selectedAliInquirer?.id;

  beforeEach(async () => {
    muteConsole();
    jest.spyOn(console, 'info').mockImplementation(() => undefined);
    new TestServer().replyWith(() => json({}, 500));
    await signIn('token');
    page = new TestInbox();
    page.methods.scrollLoadSessionList = ({ali_inquirer_id}) =>
      ORDER.slice(ORDER.indexOf(ali_inquirer_id))
        .slice(0, 3)
        .map(cid => sessionRow(cid));
    registerOneTalkAPI(() => page.host);
    setOneTalkLoggedIn(true, {id: 's1'});
    workspace = createTestWorkspace();
    stopListening = workspace.listen();
    render(
      <WorkspaceContext.Provider value={workspace.store}>
        <PlacesContext value={placesWith('F')}>
          <Page />
        </PlacesContext>
      </WorkspaceContext.Provider>,
    );
    await act(settle);
  });
  afterEach(() => {
    stopListening();
    unregisterOneTalkAPI();
  });

  it('is open again once the list has come', async () => {
    expect(openId()).toBeUndefined();
    await act(async () => page.showList());
    await act(settle);
    expect(openId()).toBe('F');
  });

  it('does not take the place of one that was opened meanwhile', async () => {
    const release = page.hold('scrollLoadSessionList');
    await act(async () => page.showList());
    await act(settle);
    act(() => void workspace.store.getState().handleBackToAli('B'));
    release();
    await act(settle);
    expect(openId()).toBe('B');
    expect(workspace.store.getState().aliInquirers.length).toBeLessThan(ORDER.length);
  });
});
