import {createBottomTabNavigator} from '@react-navigation/bottom-tabs';
import {NavigationContainer, createNavigationContainerRef} from '@react-navigation/native';
import {createNativeStackNavigator} from '@react-navigation/native-stack';
import {act, render} from '@testing-library/react-native';
import {useMobileNavigation, type MobileNavigation} from './navigate';

const Root = createNativeStackNavigator();
const Tabs = createBottomTabNavigator();
const Stack = createNativeStackNavigator();

const root = createNavigationContainerRef();
const screens: Record<string, MobileNavigation> = {};

function screenOf(tab: string, name: string) {
  return function Screen() {
    screens[`${tab}/${name}`] = useMobileNavigation();
    return null;
  };
}

function stackOf(tab: string, names: string[]) {
  const routes = names.map(name => ({name, Screen: screenOf(tab, name)}));
  return function TabStack() {
    return (
      <Stack.Navigator>
        {routes.map(({name, Screen}) => (
          <Stack.Screen key={name} name={name} component={Screen} />
        ))}
      </Stack.Navigator>
    );
  };
}

const ChatStack = stackOf('chat', ['ChatList', 'ChatDetail', 'FileDetail']);
const CustomerStack = stackOf('customer', ['CustomerList', 'CustomerTagManage']);
const ProfileStack = stackOf('profile', ['ProfileMenu', 'AccountSecurity', 'Privacy']);
const Login = screenOf('root', 'Login');
const Privacy = screenOf('root', 'Privacy');

const MainTabs = () => (
  <Tabs.Navigator>
    <Tabs.Screen name="ChatTab" component={ChatStack} />
    <Tabs.Screen name="CustomerTab" component={CustomerStack} />
    <Tabs.Screen name="ProfileTab" component={ProfileStack} />
  </Tabs.Navigator>
);

interface State {
  index?: number;
  routes: {name: string; params?: object; state?: State}[];
}

/** "MainTabs > ChatTab > ChatList, ChatDetail" */
function whereWeAre(state = root.getRootState() as State): string {
  const focused = state.routes[state.index ?? 0];
  const names = focused?.state ? focused.name : state.routes.map(({name}) => name).join(', ');
  return focused?.state ? `${names} > ${whereWeAre(focused.state)}` : names;
}

const from = (screen: string, move: (navigation: MobileNavigation) => void) =>
  act(() => move(screens[screen]!));

beforeEach(() => {
  render(
    <NavigationContainer ref={root} navigationInChildEnabled>
      <Root.Navigator>
        <Root.Screen name="MainTabs" component={MainTabs} />
        <Root.Screen name="Login" component={Login} />
        <Root.Screen name="Privacy" component={Privacy} />
      </Root.Navigator>
    </NavigationContainer>,
  );
});

it('returns to an open screen, which gets the new parameters, and opens others on top', async () => {
  await from('chat/ChatList', go => go.navigate('ChatDetail', {first: true}));
  await from('chat/ChatDetail', go => go.navigate('FileDetail'));
  expect(whereWeAre()).toBe('MainTabs > ChatTab > ChatList, ChatDetail, FileDetail');
  await from('chat/FileDetail', go => go.navigate('ChatDetail'));
  expect(whereWeAre()).toBe('MainTabs > ChatTab > ChatList, ChatDetail');
  expect(root.getCurrentRoute()).not.toHaveProperty('params.first');
});

it('leads into another tab, with its first visit opening on the asked screen alone', async () => {
  await from('chat/ChatList', go => go.navigate('CustomerTab', {screen: 'CustomerTagManage'}));
  expect(whereWeAre()).toBe('MainTabs > CustomerTab > CustomerTagManage');
  await from('customer/CustomerTagManage', go => go.navigate('ChatTab', {screen: 'ChatDetail'}));
  await from('chat/ChatDetail', go => go.navigate('ChatTab', {screen: 'ChatList'}));
  expect(whereWeAre()).toBe('MainTabs > ChatTab > ChatList');
});

it('looks outward for a name that the stack lacks, then in the other tabs', async () => {
  await from('chat/ChatList', go => go.navigate('CustomerTab', {screen: 'CustomerList'}));
  await from('customer/CustomerList', go => go.navigate('FileDetail'));
  expect(whereWeAre()).toBe('MainTabs > ChatTab > ChatList, FileDetail');
  await from('chat/FileDetail', go => go.navigate('Login'));
  expect(whereWeAre()).toBe('MainTabs, Login');
});

it('opens a legal text over the chat that links to it, and a setting in its own tab', async () => {
  await from('chat/ChatList', go => go.navigate('Privacy'));
  expect(whereWeAre()).toBe('MainTabs, Privacy');
  await from('root/Privacy', go => go.goBack());
  expect(whereWeAre()).toBe('MainTabs > ChatTab > ChatList');
  await from('chat/ChatList', go => go.navigate('AccountSecurity'));
  await from('profile/AccountSecurity', go => go.navigate('Privacy'));
  expect(whereWeAre()).toBe('MainTabs > ProfileTab > ProfileMenu, AccountSecurity, Privacy');
});

it('replaces the history of the nearest navigator that knows the routes', async () => {
  await from('chat/ChatList', go => go.reset({index: 1, routes: [{name: 'ChatList'}, {name: 'ChatDetail'}]}));
  expect(whereWeAre()).toBe('MainTabs > ChatTab > ChatList, ChatDetail');
  await from('chat/ChatDetail', go => go.reset({index: 0, routes: [{name: 'Login'}]}));
  expect(whereWeAre()).toBe('Login');
});
