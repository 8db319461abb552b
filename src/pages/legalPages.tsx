import {ROUTES} from '@/core/constants';
import {DocumentPage, type DocumentPageProps} from './DocumentPage';

type WayBack = Pick<DocumentPageProps, 'navigation' | 'onBack'>;

function documentPage(settings: Omit<DocumentPageProps, keyof WayBack>) {
  return function LegalPage(wayBack: WayBack) {
    return <DocumentPage {...settings} {...wayBack} />;
  };
}

export const MobileTermsPage = documentPage({
  documentKey: 'TERMS',
  title: '用户协议',
  pathBehind: ROUTES.ABOUT_OVRA,
});

export const MobilePrivacyPage = documentPage({
  documentKey: 'PRIVACY',
  title: '隐私政策',
  pathBehind: ROUTES.ABOUT_OVRA,
});

export const MobileAlgoPage = documentPage({
  documentKey: 'ALGO',
  title: '算法公示说明',
  pathBehind: ROUTES.LOGIN,
});

export const ComplaintGuidelines = documentPage({
  documentKey: 'COMPLAINT_GUIDELINES',
  title: '投诉指引',
  pathBehind: ROUTES.ABOUT_OVRA,
});
