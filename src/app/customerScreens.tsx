import {useNavigation, type NavigationState, type ParamListBase} from '@react-navigation/native';
import type {NativeStackNavigationProp} from '@react-navigation/native-stack';
import {useEffect, type ComponentType} from 'react';
import {ChatCardPage} from '@/customers/ChatCardPage';
import {CompanyBasicDetailPage, CompanyBasicDetailPageInChat} from '@/customers/CompanyDetailPage';
import {CustomerPage, type CustomerPageProps} from '@/customers/CustomerPage';
import {CustomerTagManagePage} from '@/customers/CustomerTagManagePage';
import {MOBILE_ROUTES} from '@/navigation/mobileRoutes';
import {useMobileNavigation} from '@/navigation/navigate';

const LIST = MOBILE_ROUTES.CUSTOMER.LIST;

/** Makes a route of a page of the customer book. Several stacks hold them. */
function customerScreen(Page: ComponentType<CustomerPageProps>) {
  return function CustomerScreen() {
    useListInPlaceOfLonePage();
    return <Page mobileNavigation={useMobileNavigation()} />;
  };
}

const isLonePage = ({routes, routeNames}: NavigationState) =>
  routes.length === 1 && routes[0]?.name !== LIST && routeNames.includes(LIST);

/**
 * A chat can open a page in the customer book's tab before the book itself was ever seen. Nothing lies under
 * that page then, and nobody could get past it: once its tab is left, the list takes its place.
 */
function useListInPlaceOfLonePage() {
  const navigation = useNavigation<NativeStackNavigationProp<ParamListBase>>();
  useEffect(
    () =>
      navigation.addListener('blur', () => {
        if (isLonePage(navigation.getState())) navigation.reset({index: 0, routes: [{name: LIST}]});
      }),
    [navigation],
  );
}

export const CustomerListScreen = customerScreen(CustomerPage);
export const CustomerChatCardListScreen = customerScreen(ChatCardPage);
export const CustomerTagManageScreen = customerScreen(CustomerTagManagePage);
export const CustomerCompanyDetailScreen = customerScreen(CompanyBasicDetailPage);
export const CustomerCompanyDetailInChatScreen = customerScreen(CompanyBasicDetailPageInChat);
