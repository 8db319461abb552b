/**
 * The kit's components and the main screens, stores and functions of the features under one name space.
 * Only for code outside of the features: loading it loads them all.
 */
export {CustomerTagTabs} from '@/ui/controls/CustomerTagTabs';
export {LoadingComponent} from '@/ui/states/LoadingComponent';
export {LoadingModal} from '@/ui/layers/LoadingModal';
export * from '@/ui/icons';
export * from '@/around/controls';
export * from '@/around/themed/index';

export {AgreedToTerms} from '@/auth/AgreedToTerms';
export {GreetingComponent} from '@/auth/GreetingComponent';
export {InvitationCode} from '@/auth/InvitationCode';
export {Login} from '@/auth/Login';
export {LoginForm} from '@/auth/LoginForm';
export {LoginProvider, useLoginContext} from '@/state/login/LoginProvider';
export {OtpCode} from '@/auth/OtpCode';
export {Registration} from '@/auth/Registration';
export {
  filterValidCompanyChatLinks,
  getCompanyChatFileDisplayName,
  getCompanyChatLinkId,
} from '@/state/chat/companyChatLinks';
export {
  buildReportTabKey,
  getMessageReportStorageKey,
  getMidFromMessageReportTabKey,
  isReportPreviewTabKey,
  normalizeReportFileKey,
} from '@/state/chat/reportKeys';
export {getReportPreviewTitleFromMarkdown} from '@/state/chat/reportTitle';
export {
  detectPlatform,
  getWebViewConfig,
  isAndroid,
  isDesktop,
  isDesktopShell,
  isIOS,
  isMobile,
  isNativeApp,
  isPureWeb,
  isWebAndDesktop,
} from '@/core/platform';
export {CountDown} from '@/credits/CountDown';
export {CreditiNotificationCard} from '@/credits/CreditiNotificationCard';
export {CreditModal} from '@/credits/CreditModal';
export {CreditSubscriptionModal} from '@/credits/CreditSubscriptionModal';
export {DiscountLabel} from '@/around/DiscountLabel';
export {InvitationModal} from '@/credits/invitation/InvitationModal';
export {CreditPurchaseModal} from '@/around/CreditPurchaseModal';
export {CreditQrcodeModal} from '@/credits/payment/CreditQrcodeModal';
export {CreditDetailModal} from '@/credits/CreditDetailModal';
export {CreditContext, CreditProvider, useCreditContext} from '@/state/credits/CreditProvider';
export {MembershipPromoBubble} from '@/credits/MembershipPromoBubble';
export {ChatCardPage} from '@/customers/ChatCardPage';
export {CompanyBasicDetailPage, CompanyBasicDetailPageInChat} from '@/customers/CompanyDetailPage';
export {
  CustomerNativeStackBridgeProvider,
  useCustomerNativeStackBridge,
} from '@/customers/CustomerNativeStackBridge';
export {CustomerPage} from '@/customers/CustomerPage';
export {CustomerContext, CustomerProvider, useCustomerContext} from '@/state/customers/CustomerProvider';
export {CustomerTagManagePage} from '@/customers/CustomerTagManagePage';
export {ChatCardScopedCompanyList} from '@/customers/cards/ChatCardScopedCompanyList';
export {CompanyBasicCard} from '@/customers/cards/CompanyBasicCard';
export {CompanyCardList} from '@/customers/cards/CompanyCardList';
export {KeyContactCard} from '@/customers/contacts/KeyContactCard';
export {normalizeCompanyKeyContact, normalizeCompanyKeyContactList} from '@/customers/contacts/keyContacts';
export {CompanyBasicDetail} from '@/customers/detail/CompanyBasicDetail';
export {BatchCompanyTagAddModal} from '@/customers/tags/BatchCompanyTagAddModal';
export {CompanyTagAssignmentModal} from '@/customers/tags/CompanyTagAssignmentModal';
export {CompanyTagPill} from '@/customers/tags/CompanyTagPill';
export {CustomerTagManageModal} from '@/customers/tags/CustomerTagManageModal';
export {CustomerProspectTagBar} from '@/customers/tags/CustomerProspectTagBar';
export {EmailProvider, useEmailContext} from '@/state/email/EmailProvider';
export {EmailDetail} from '@/email/EmailDetail';
export {EmailList} from '@/email/EmailList';
export {EmailManagement} from '@/email/EmailManagement';
export {MobileFileContent} from '@/files/MobileFileContent';
export {MobileFileList} from '@/files/MobileFileList';
export {TendataViewer} from '@/files/TendataViewer';
export {AliTmStatusMenu} from '@/inquiries/AliTmStatusMenu';
export {InquirerMessageBubble} from '@/inquiries/InquirerMessageBubble';
export {InquirerMessages} from '@/inquiries/InquirerMessages';
export {InquirerToolbar} from '@/inquiries/InquirerToolbar';
export {MobileTmDetail} from '@/inquiries/MobileTmDetail';
export {MobileTmList} from '@/inquiries/MobileTmList';
export {MobileTmMenu} from '@/inquiries/MobileTmMenu';
export {MobileTmSidePanel} from '@/inquiries/MobileTmSidePanel';
export {ChatCardActionCard} from '@/messages/ChatCardActionCard';
export {CompanyBasicActionCard} from '@/messages/CompanyBasicActionCard';
export {
  triggerOneTalkLogoutEvent,
  triggerOneTalkShowWebViewEvent,
  triggerOvraLogoutEvent,
} from '@/onetalk/eventHub';
export {DEFAULT_STYLES} from '@/onetalk/host/hostStyles';
export {OneTalkScraper} from '@/onetalk/host/OneTalkScraper';
export {OneTalkWebViewApp} from '@/onetalk/host/OneTalkWebViewApp';
export {OneTalkWebViewDesktop} from '@/onetalk/host/OneTalkWebViewDesktop';
export {useOneTalkScraper} from '@/onetalk/host/useOneTalkScraper';
export {
  getOneTalkLoginState,
  resetOneTalkLoginState,
  setOneTalkLoggedIn,
  subscribeOneTalkLoginState,
} from '@/onetalk/loginState';
export {OneTalkBackgroundService} from '@/onetalk/service/OneTalkBackgroundService';
export {OneTalkMobileBackgroundService} from '@/onetalk/service/OneTalkMobileBackgroundService';
export {ONETALK_CONSTANTS} from '@/onetalk/sites';
export {OrgInvitationModal} from '@/org/OrgInvitationModal';
export {OrgPointsDetailPage} from '@/org/OrgPointsDetailPage';
export {TeamManagementPage} from '@/org/TeamManagementPage';
export {OrgContext, OrgProvider, useOrgContext} from '@/state/org/OrgProvider';
export {ComplaintGuidelines} from '@/pages/legalPages';
export {useSharingContext} from '@/state/sharing/SharingContext';
export {SharingModal} from '@/sharing/SharingModal';
export {SharingProvider} from '@/sharing/SharingProvider';
export {NavigationProvider} from '@/state/workspace/NavigationProvider';
export {useNavigationContext} from '@/around/useNavigationContext';
export {CompactAppLayout} from '@/web/layout/CompactAppLayout';
export {useAppNavigation} from '@/around/useAppNavigation';
