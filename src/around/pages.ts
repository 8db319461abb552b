/** The pages under their fixed names. The app itself loads each by the route table, when it is first shown. */
export {LoginPage} from '@/auth/LoginPage';
export {ChatPage} from '@/chat/ChatPage';
export {SharingPage} from '@/chat/SharingPage';
export {FilePage} from '@/files/FilePage';
export {SharingFilePage} from '@/files/SharingFilePage';
export {AliTmGuardedPage, AliTmPage} from '@/inquiries/AliTmPage';
export {OpsPage} from '@/org/OpsPage';
export {AlgoPage} from '@/pages/AlgoPage';
export {DownloadPage} from '@/pages/DownloadPage';
export {PaidAggrementPage} from '@/pages/PaidAggrementPage';
export {PrivacyPage} from '@/pages/PrivacyPage';
export {TermsPage} from '@/pages/TermsPage';
export {MobileProfileFormPage} from '@/settings/MobileProfileFormPage';
export {MobileUserMenuPage} from '@/settings/MobileUserMenuPage';
