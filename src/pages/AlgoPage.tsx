import {WebDocumentPage} from './WebDocumentPage';

export const AlgoPage = () => <WebDocumentPage documentKey="ALGO" title="算法备案公示说明" />;
