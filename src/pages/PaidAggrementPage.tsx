import {WebDocumentPage} from './WebDocumentPage';

export const PaidAggrementPage = () => <WebDocumentPage documentKey="PAID_AGGREMENT" title="付费协议" />;
