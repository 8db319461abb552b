import {WebDocumentPage} from './WebDocumentPage';

export const TermsPage = () => <WebDocumentPage documentKey="TERMS" title="用户协议" />;
