import {createNativeStackNavigator} from '@react-navigation/native-stack';
import type {ComponentType} from 'react';
import {ChatCardPage} from '@/customers/ChatCardPage';
import {CompanyBasicDetailPage, CompanyBasicDetailPageInChat} from '@/customers/CompanyDetailPage';
import {CustomerNativeStackBridgeProvider} from '@/customers/CustomerNativeStackBridge';
import {CustomerPage, type CustomerPageProps} from '@/customers/CustomerPage';
import {CustomerTagManagePage} from '@/customers/CustomerTagManagePage';
import {useMobileNavigation} from '@/navigation/navigate';

/** Makes a route of a page of the customer book. Several stacks hold them. */
function customerScreen(Page: ComponentType<CustomerPageProps>) {
  return function CustomerScreen() {
    return <Page mobileNavigation={useMobileNavigation()} />;
  };
}

function listScreen(List: ComponentType<CustomerPageProps>) {
  return function ListScreen() {
    const navigation = useMobileNavigation();
    return (
      <CustomerNativeStackBridgeProvider navigate={navigation.navigate}>
        <List mobileNavigation={navigation} />
      </CustomerNativeStackBridgeProvider>
    );
  };
}

export const CustomerListScreen = listScreen(CustomerPage);
const CustomerChatCardListScreen = listScreen(ChatCardPage);
export const CustomerTagManageScreen = customerScreen(CustomerTagManagePage);
const CustomerCompanyDetailScreen = customerScreen(CompanyBasicDetailPage);
const CustomerCompanyDetailInChatScreen = customerScreen(CompanyBasicDetailPageInChat);

const {Screen} = createNativeStackNavigator();

/** Both a chat and the customer book lead to these. */
export const companyScreens = (
  <>
    <Screen
      name="CustomerChatCardList"
      component={CustomerChatCardListScreen}
      options={{title: '潜客列表'}}
    />
    <Screen
      name="CustomerCompanyDetail"
      component={CustomerCompanyDetailScreen}
      options={{title: '潜客详情'}}
    />
    <Screen
      name="CustomerCompanyDetailInChat"
      component={CustomerCompanyDetailInChatScreen}
      options={{title: '潜客详情'}}
    />
  </>
);
