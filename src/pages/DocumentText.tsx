import {getLatestDocumentationByKey, type DocumentationKey} from '@/api/documentation';
import {useAnswer} from '@/core/useAnswer';
import {LongMarkdown} from '@/markdown/LongMarkdown';
import {EmptyState} from '@/ui/states/EmptyState';
import {useIsLate} from '@/ui/states/useIsLate';

async function readText(documentKey: DocumentationKey): Promise<string> {
  const document = await getLatestDocumentationByKey(documentKey);
  if (document) return document.content;
  throw new Error('There is none');
}

/** One of the service's legal texts, in the version that holds when it opens. */
export function DocumentText({documentKey}: {documentKey: DocumentationKey}) {
  const name = documentKey.toLowerCase().replace('_', ' ');
  const {
    data: text = '',
    phase,
    readAgain,
  } = useAnswer(documentKey, () => readText(documentKey), `Failed to fetch ${name} content:`);
  const isLate = useIsLate();
  if (text.trim()) return <LongMarkdown text={text} />;
  if (phase === 'unread' && !isLate) return null;
  return <EmptyState phase={phase} text="暂无内容" onRetry={readAgain} />;
}
