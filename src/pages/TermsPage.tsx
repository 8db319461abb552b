import {ROUTES} from '@/core/constants';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';
import {WebDocumentPage} from './WebDocumentPage';

/** The user agreement. It belongs to signing in, which is where its arrow always leads. */
export function TermsPage() {
  const openPath = useSimpleNavigation(router => router.navigate);
  return <WebDocumentPage documentKey="TERMS" title="用户协议" onBack={() => openPath(ROUTES.LOGIN)} />;
}
