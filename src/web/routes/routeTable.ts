import type {ComponentType} from 'react';
import {NAVIGATION_ROUTES, ROUTE_NAMES} from '@/core/constants';
import type {SimpleRouteEntry} from '@/navigation/router/types';
import {lazyComponent} from '@/ui/lazyComponent';
import {placedPage} from '../places/placedPage';
import {NotFoundComponent} from './pageStates';

const row = (requiresAuth: boolean) =>
  function routeOf(key: keyof typeof ROUTE_NAMES, title: string, load: () => Promise<ComponentType>) {
    const component = lazyComponent(load);
    return {name: ROUTE_NAMES[key], path: NAVIGATION_ROUTES[key], component, requiresAuth, title};
  };
const open = row(false);
const guarded = row(true);

/** Only the web's root may import this: the phone's bundle would take in every page that is named here. */
// prettier-ignore
const ROUTE_TABLE = [
  open('LOGIN', '登录', async () => (await import('@/auth/LoginPage')).LoginPage),
  open('LOGIN_FORM', '登录表单', async () => (await import('@/auth/LoginForm')).LoginForm),
  open('INVITATION_CODE', '邀请码', async () => (await import('@/auth/InvitationCode')).InvitationCode),
  open('OTP_CODE', 'OTP验证码', async () => (await import('@/auth/OtpCode')).OtpCode),
  open('REGISTER', '注册', async () => (await import('@/auth/Registration')).Registration),

  guarded('EMAIL', '邮件', () => placedPage(import('../places/useOpenMailAgain').then(place => place.useOpenMailAgain), import('@/email/EmailPage').then(page => page.EmailPage))),
  open('SHARING', '分享', async () => (await import('@/chat/SharingPage')).SharingPage),
  open('SHARING_FILE', '分享文件', async () => (await import('@/files/SharingFilePage')).SharingFilePage),
  guarded('CHAT', '聊天', () => placedPage(import('../places/useOpenChatAgain').then(place => place.useOpenChatAgain), import('@/chat/ChatPage').then(page => page.ChatPage))),

  guarded('CUSTOMER', '客户', async () => (await import('@/customers/CustomerPage')).CustomerPage),
  guarded('CUSTOMER_CHAT_CARD', '潜客列表', () => placedPage(import('../places/useOpenCustomersAgain').then(place => place.useOpenProspectListAgain), import('@/customers/ChatCardPage').then(page => page.ChatCardPage))),
  guarded('CUSTOMER_TAG_MANAGE_MODAL', '管理标签', async () => (await import('@/customers/CustomerTagManagePage')).CustomerTagManagePage),
  guarded('CUSTOMER_COMPANY_DETAIL', '潜客详情', () => placedPage(import('../places/useOpenCustomersAgain').then(place => place.useOpenCompanyAgain), import('@/customers/CompanyDetailPage').then(page => page.CompanyBasicDetailPage))),
  guarded('CUSTOMER_COMPANY_DETAIL_IN_CHAT', '潜客详情', () => placedPage(import('../places/useOpenCustomersAgain').then(place => place.useOpenCompanyAgain), import('@/customers/CompanyDetailPage').then(page => page.CompanyBasicDetailPageInChat))),

  guarded('CREDIT_MODAL', '会员中心', async () => (await import('@/credits/CreditModal')).CreditModal),
  guarded('CREDIT_DETAIL', '积分详情', async () => (await import('./CreditDetailPage')).CreditDetailPage),

  guarded('FILE', '文件', () => placedPage(import('../places/useOpenFileAgain').then(place => place.useOpenFileAgain), import('@/files/FilePage').then(page => page.FilePage))),
  guarded('ALI_TM', '阿里TM', () => placedPage(import('../places/useOpenInquiryAgain').then(place => place.useOpenInquiryAgain), import('@/inquiries/AliTmPage').then(page => page.AliTmGuardedPage))),

  guarded('MOBILE_USER_MENU', '我的', async () => (await import('@/settings/MobileUserMenuPage')).MobileUserMenuPage),
  guarded('MOBILE_PROFILE_FORM', '个人资料', async () => (await import('@/settings/MobileProfileFormPage')).MobileProfileFormPage),
  guarded('MOBILE_ACCOUNT_SECURITY', '账号与安全', async () => (await import('@/settings/MobileAccountSecurityPage')).MobileAccountSecurityPage),
  guarded('MOBILE_STORAGE', '存储', async () => (await import('@/settings/MobileStoragePage')).MobileStoragePage),
  guarded('MOBILE_ABOUT_OVRA', '关于Tessaly', async () => (await import('@/settings/MobileAboutOvraPage')).MobileAboutOvraPage),

  open('PRIVACY', '隐私政策', async () => (await import('@/pages/PrivacyPage')).PrivacyPage),
  open('TERMS', '服务条款', async () => (await import('@/pages/TermsPage')).TermsPage),
  open('DOWNLOAD', '下载', async () => (await import('@/pages/DownloadPage')).DownloadPage),
  open('PAID_AGGREMENT', '付费协议', async () => (await import('@/pages/PaidAggrementPage')).PaidAggrementPage),
  open('NOT_FOUND', '页面未找到', async () => NotFoundComponent),

  guarded('APPROVAL', '审批', async () => (await import('@/org/ApprovalPage')).ApprovalPage),
  guarded('OPS', '平台运营', async () => (await import('@/org/OpsPage')).OpsPage),
  open('ALGO', '算法备案公示说明', async () => (await import('@/pages/AlgoPage')).AlgoPage),
  open('COMPLAINT_GUIDELINES', '投诉指南', async () => (await import('@/pages/legalPages')).ComplaintGuidelines),
  guarded('TEAM', '团队管理', async () => (await import('@/org/TeamManagementPage')).TeamManagementPage),
  guarded('TEAM_POINTS', '积分详情', async () => (await import('@/org/OrgPointsDetailPage')).OrgPointsDetailPage),
];

export const createSimpleRouteConfig = (): SimpleRouteEntry[] => ROUTE_TABLE.map(entry => ({...entry}));

export function preloadPage(path: string): void {
  ROUTE_TABLE.find(entry => entry.path === path)?.component.preload();
}
