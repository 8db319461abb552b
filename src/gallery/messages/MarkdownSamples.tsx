import {useEffect, useState} from 'react';
import {StreamMarkdownWrapper} from '@/markdown/MarkdownComponents';
import {Sample, SampleButton, Section} from '../kit/Section';
import {longAnswer, TEXTS} from './texts';

const PIECE = 24;
const PIECE_MS = 16;

/** Every kind of text, whole. */
export function TextKindSamples() {
  return (
    <Section title="文字">
      {Object.entries(TEXTS).map(([name, text]) => (
        <Sample key={name} name={name} isWide>
          <StreamMarkdownWrapper content={text} fontSize={16} />
        </Sample>
      ))}
    </Section>
  );
}

/** An answer as it is being written. */
export function StreamedTextSample({length = 4000}: {length?: number}) {
  const [text] = useState(() => longAnswer(length));
  const [shown, setShown] = useState(0);
  const isStreaming = shown > 0 && shown < text.length;
  useEffect(() => {
    if (!isStreaming) return;
    const timer = setInterval(() => setShown(old => old + PIECE), PIECE_MS);
    return () => clearInterval(timer);
  }, [isStreaming]);

  return (
    <Section title="逐字写出">
      <SampleButton text={isStreaming ? '停止' : '开始'} onPress={() => setShown(isStreaming ? 0 : PIECE)} />
      <StreamMarkdownWrapper content={text.slice(0, shown)} fontSize={16} deferMermaidRender={isStreaming} />
    </Section>
  );
}
