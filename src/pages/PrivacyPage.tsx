import {WebDocumentPage} from './WebDocumentPage';

export const PrivacyPage = () => <WebDocumentPage documentKey="PRIVACY" title="隐私政策" />;
