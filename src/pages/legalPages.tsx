import type {DocumentationKey} from '@/api/documentation';
import {ROUTES} from '@/core/constants';
import {DocumentPage, type DocumentPageProps} from './DocumentPage';

type WayBack = Pick<DocumentPageProps, 'navigation' | 'onBack'>;

function documentPage(documentKey: DocumentationKey, title: string, pathBehind: string) {
  return function LegalPage(wayBack: WayBack) {
    return <DocumentPage {...{documentKey, title, pathBehind}} {...wayBack} />;
  };
}

export const MobileTermsPage = documentPage('TERMS', '用户协议', ROUTES.ABOUT_OVRA);

export const MobilePrivacyPage = documentPage('PRIVACY', '隐私政策', ROUTES.ABOUT_OVRA);

export const MobileAlgoPage = documentPage('ALGO', '算法公示说明', ROUTES.LOGIN);

export const ComplaintGuidelines = documentPage('COMPLAINT_GUIDELINES', '投诉指引', ROUTES.ABOUT_OVRA);
