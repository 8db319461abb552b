import {createBottomTabNavigator} from '@react-navigation/bottom-tabs';
import {createNavigationContainerRef, NavigationContainer} from '@react-navigation/native';
import {act, render} from '@testing-library/react-native';
import {ChatProvider} from '@/state/chat/ChatProvider';
import {json, signIn, TestServer} from '@/testing/testServer';
import {AuthProvider} from '@/core/session/AuthProvider';
import {CreditProvider} from '@/state/credits/CreditProvider';
import {CustomerProvider} from '@/state/customers/CustomerProvider';
import {OrgProvider} from '@/state/org/OrgProvider';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {NavigationProvider} from '@/state/workspace/NavigationProvider';
import {toMobileNavigation} from '@/navigation/navigate';
import {CustomerStackNavigator} from './tabStacks';

const Tabs = createBottomTabNavigator();
const root = createNavigationContainerRef();
const Chat = () => null;

const routesOf = (tab: string) =>
  root
    .getRootState()
    ?.routes.find(({name}) => name === tab)
    ?.state?.routes.map(({name}) => name);

it('leaves the book in its tab after a page that a chat opened there first', async () => {
  for (const level of ['log', 'warn', 'error'] as const) {
    jest.spyOn(console, level).mockImplementation(() => undefined);
  }
  await signIn('T1');
  new TestServer().replyWith(() => json({data: [], items: [], total: 0}));
  const content = (
    <NavigationContainer ref={root}>
      <Tabs.Navigator>
        <Tabs.Screen name="ChatTab" component={Chat} />
        <Tabs.Screen name="CustomerTab" component={CustomerStackNavigator} />
      </Tabs.Navigator>
    </NavigationContainer>
  );
  const Stores = [
    ColorThemeProvider,
    AuthProvider,
    ChatProvider,
    CreditProvider,
    NavigationProvider,
    CustomerProvider,
    OrgProvider,
  ];
  render(Stores.reduceRight((inner, Store) => <Store>{inner}</Store>, content));
  await act(async () => undefined);

  await act(async () =>
    toMobileNavigation(root as never).navigate('CustomerTab', {screen: 'CustomerChatCardList'}),
  );
  expect(routesOf('CustomerTab')).toEqual(['CustomerChatCardList']);
  await act(async () => root.goBack());
  expect(root.getCurrentRoute()).toMatchObject({name: 'ChatTab'});
  expect(routesOf('CustomerTab')).toEqual(['CustomerList']);
});
