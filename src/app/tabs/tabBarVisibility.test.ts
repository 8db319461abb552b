import {shouldShowTabBar, type RouteWithState} from './tabBarVisibility';

const tab = (name: string, ...open: string[]): RouteWithState => ({
  name,
  params: undefined,
  ...(open.length > 0 && {
    state: {index: open.length - 1, routes: open.map(each => ({name: each}))},
  }),
});

it.each([
  ['a tab that has not reported yet', tab('ChatTab'), true],
  ['the chat list', tab('ChatTab', 'ChatList'), true],
  ['a chat over it', tab('ChatTab', 'ChatList', 'ChatDetail'), false],
  ['the companies of a card', tab('CustomerTab', 'CustomerList', 'CustomerChatCardList'), false],
  ['the account menu', tab('ProfileTab', 'ProfileMenu'), true],
  ['the profile', tab('ProfileTab', 'ProfileMenu', 'UserMenu'), false],
  ['a screen of a tab that is asked for by name', {name: 'FileTab', params: {screen: 'FileDetail'}}, false],
  [
    'a screen still to be opened',
    {name: 'FileTab', params: {state: {index: 0, routes: [{name: 'FileDetail'}]}}},
    false,
  ],
])('under %s', (_case, route, isShown) => expect(shouldShowTabBar(route)).toBe(isShown));
