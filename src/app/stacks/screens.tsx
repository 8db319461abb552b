import {useRoute, type RouteProp} from '@react-navigation/native';
import {createNativeStackNavigator, type NativeStackNavigationOptions} from '@react-navigation/native-stack';
import type {ComponentType} from 'react';
import {InvitationCode} from '@/auth/InvitationCode';
import {Login} from '@/auth/Login';
import {LoginFormScreen} from '@/auth/LoginFormScreen';
import {OtpCode} from '@/auth/OtpCode';
import {Registration} from '@/auth/Registration';
import {MobileChatAliMenu} from '@/chat/MobileChatAliMenu';
import {MobileChatDetail} from '@/chat/MobileChatDetail';
import {MobileChatList} from '@/chat/MobileChatList';
import {MobileChatMenu} from '@/chat/MobileChatMenu';
import {CreditDetailModal} from '@/credits/CreditDetailModal';
import {ChatCardPage} from '@/customers/ChatCardPage';
import {CompanyBasicDetailPage, CompanyBasicDetailPageInChat} from '@/customers/CompanyDetailPage';
import {CustomerNativeStackBridgeProvider} from '@/customers/CustomerNativeStackBridge';
import {CustomerPage, type CustomerPageProps} from '@/customers/CustomerPage';
import {CustomerTagManagePage} from '@/customers/CustomerTagManagePage';
import {EmailDetail} from '@/email/EmailDetail';
import {EmailList} from '@/email/EmailList';
import {EmailManagement} from '@/email/EmailManagement';
import {MobileFileContent} from '@/files/MobileFileContent';
import {MobileFileList} from '@/files/MobileFileList';
import type {MessageTarget} from '@/inquiries/conversation/useScrollAlong';
import {MobileTmDetail} from '@/inquiries/MobileTmDetail';
import {MobileTmList} from '@/inquiries/MobileTmList';
import {MobileTmMenu} from '@/inquiries/MobileTmMenu';
import {MobileTmSidePanel} from '@/inquiries/MobileTmSidePanel';
import type {MobileRouteName, RootRouteName} from '@/navigation/mobileRoutes';
import {useMobileNavigation, type MobileNavigation} from '@/navigation/navigate';
import {ComplaintGuidelines, MobileAlgoPage, MobilePrivacyPage, MobileTermsPage} from '@/pages/legalPages';
import {MobileAboutOvraPage} from '@/settings/MobileAboutOvraPage';
import {MobileAccountSecurityPage} from '@/settings/MobileAccountSecurityPage';
import {MobileFeatureIntroPage} from '@/settings/MobileFeatureIntroPage';
import {MobileProfileFormPage} from '@/settings/MobileProfileFormPage';
import {MobileStoragePage} from '@/settings/MobileStoragePage';
import {MobileUserMenuPage} from '@/settings/MobileUserMenuPage';

interface PageProps {
  navigation: MobileNavigation;
}

function screen(Page: ComponentType<PageProps>, options: NativeStackNavigationOptions) {
  function Screen() {
    return <Page navigation={useMobileNavigation()} />;
  }
  return {component: Screen, options};
}

const bookPage = (Page: ComponentType<CustomerPageProps>) =>
  function BookPage({navigation}: PageProps) {
    return <Page mobileNavigation={navigation} />;
  };

const bookList = (List: ComponentType<CustomerPageProps>) =>
  function BookList({navigation}: PageProps) {
    return (
      <CustomerNativeStackBridgeProvider navigate={navigation.navigate}>
        <List mobileNavigation={navigation} />
      </CustomerNativeStackBridgeProvider>
    );
  };

function InquiryPage({navigation}: PageProps) {
  const route = useRoute<RouteProp<{AliTmDetail: MessageTarget | undefined}>>();
  return <MobileTmDetail navigation={navigation} route={route} />;
}

const CreditPage = ({navigation}: PageProps) => <CreditDetailModal isOpen onClose={navigation.goBack} />;

/** The page of every route, whichever stacks hold it. "EmailMenu" is a name only. */
const SCREENS: Record<Exclude<MobileRouteName, 'EmailMenu'>, ReturnType<typeof screen>> = {
  Login: screen(Login, {animationTypeForReplace: 'pop'}),
  Registration: screen(Registration, {title: '注册'}),
  LoginForm: screen(LoginFormScreen, {title: '登录表单'}),
  OtpCode: screen(OtpCode, {title: '验证码'}),
  InvitationCode: screen(InvitationCode, {title: '邀请码'}),

  ChatList: screen(MobileChatList, {title: '对话'}),
  ChatDetail: screen(MobileChatDetail, {title: '聊天详情'}),
  ChatMenu: screen(MobileChatMenu, {title: '聊天菜单'}),
  ChatAliMenu: screen(MobileChatAliMenu, {title: '阿里TM'}),
  CreditDetial: screen(CreditPage, {title: '积分详情'}),

  AliTmList: screen(MobileTmList, {title: '阿里询盘'}),
  AliTmDetail: screen(InquiryPage, {title: '询盘详情'}),
  AliTmMenu: screen(MobileTmMenu, {title: '询盘菜单'}),
  AliTmSidePanel: screen(MobileTmSidePanel, {title: '询盘菜单'}),

  FileList: screen(MobileFileList, {title: '文件'}),
  FileDetail: screen(MobileFileContent, {title: '文件详情'}),

  CustomerList: screen(bookList(CustomerPage), {title: '潜客'}),
  CustomerChatCardList: screen(bookList(ChatCardPage), {title: '潜客列表'}),
  CustomerTagManage: screen(bookPage(CustomerTagManagePage), {title: '管理标签'}),
  CustomerCompanyDetail: screen(bookPage(CompanyBasicDetailPage), {title: '潜客详情'}),
  CustomerCompanyDetailInChat: screen(bookPage(CompanyBasicDetailPageInChat), {title: '潜客详情'}),

  EmailList: screen(EmailList, {title: '邮件列表'}),
  EmailDetail: screen(EmailDetail, {title: '邮件详情'}),
  EmailManagement: screen(EmailManagement, {title: '邮件管理'}),

  ProfileMenu: screen(MobileUserMenuPage, {title: '我的'}),
  UserMenu: screen(MobileProfileFormPage, {title: '个人资料'}),
  AccountSecurity: screen(MobileAccountSecurityPage, {title: '账号安全'}),
  Storage: screen(MobileStoragePage, {title: '存储管理'}),
  About: screen(MobileAboutOvraPage, {title: '关于Tessaly'}),
  FeatureIntro: screen(MobileFeatureIntroPage, {title: '功能介绍'}),
  Terms: screen(MobileTermsPage, {title: '服务条款'}),
  Privacy: screen(MobilePrivacyPage, {title: '隐私政策'}),
  Algo: screen(MobileAlgoPage, {title: '算法协议'}),
  ComplaintGuideline: screen(ComplaintGuidelines, {title: '投诉指引'}),
};

export type ScreenName = keyof typeof SCREENS;

export const Stack = createNativeStackNavigator<Record<ScreenName | RootRouteName, object | undefined>>();

export const screensOf = (names: readonly ScreenName[]) =>
  names.map(name => <Stack.Screen key={name} name={name} {...SCREENS[name]} />);
