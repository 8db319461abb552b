import type {DocumentationKey} from '@/api/documentation';
import {LongMarkdown} from '@/markdown/LongMarkdown';
import {EmptyState} from '@/ui/states/EmptyState';
import {useIsLate} from '@/ui/states/useIsLate';
import {useDocumentText} from './useDocumentText';

/** One of the service's legal texts, in the version that holds when it opens. */
export function DocumentText({documentKey}: {documentKey: DocumentationKey}) {
  const {text, phase, reload} = useDocumentText(documentKey);
  const isLate = useIsLate();
  if (text.trim()) return <LongMarkdown text={text} />;
  if (phase === 'unread' && !isLate) return null;
  return <EmptyState phase={phase} text="暂无内容" onRetry={reload} />;
}
