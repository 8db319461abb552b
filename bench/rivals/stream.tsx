/** A growing answer as a simple page draws it: cut at blank lines, each block a memoised element of plain HTML. */
import MarkdownIt, {type Token} from 'markdown-it';
import {createElement, memo, useEffect, useState, type ReactNode} from 'react';
import {createRoot} from 'react-dom/client';

const LOOK = `
body { margin: 0; font: 14px/22px sans-serif; }
#root { display: flex; flex-direction: column-reverse; height: 100vh; overflow: auto; }
main { padding: 16px; }
table { display: block; overflow-x: auto; border-collapse: collapse; white-space: nowrap; }
td, th { padding: 8px; border: 0 solid #ddd; border-width: 0 1px 1px 0; }
pre { padding: 12px; border: 1px solid #ddd; border-radius: 8px; white-space: pre-wrap; }
blockquote { margin: 0 0 12px; padding-left: 12px; border-left: 4px solid #ddd; }`;

const parser = new MarkdownIt();

/** Each token that opens something becomes an element around what follows, up to the one that closes it. */
function draw(tokens: readonly Token[]): ReactNode[] {
  const open: {token?: Token; children: ReactNode[]}[] = [{children: []}];
  const add = (child: ReactNode) => open.at(-1)!.children.push(child);
  for (const token of tokens) {
    if (token.nesting === 1) open.push({token, children: []});
    else if (token.nesting === -1) {
      const {token: opened, children} = open.pop()!;
      const link = opened!.attrGet('href');
      add(
        createElement(opened!.tag, {key: open.at(-1)!.children.length, ...(link && {href: link})}, children),
      );
    } else if (token.type === 'inline') add(draw(token.children ?? []));
    else if (token.type === 'text') add(token.content);
    else if (token.type === 'softbreak') add('\n');
    else add(createElement(token.type === 'fence' ? 'pre' : token.tag, {key: 0}, token.content));
  }
  return open[0]!.children;
}

const Block = memo(({source}: {source: string}) => draw(parser.parse(source, {})));

const FINISHED_BLOCK = /^(?:```[^]*?\n```|(?!```)[^]*?)\n\n/;

/** Puts more text behind the last block, which ends with a blank line. */
function append(blocks: readonly string[], piece: string): string[] {
  const grown = blocks.slice(0, -1);
  let open = (blocks.at(-1) ?? '') + piece;
  for (let block; (block = FINISHED_BLOCK.exec(open)?.[0]); open = open.slice(block.length))
    grown.push(block);
  return [...grown, open];
}

/** So long pieces are gathered, which saves most of the layouts. */
const BEAT_MS = 50;

function Answer({address}: {address: string}) {
  const [blocks, setBlocks] = useState<string[]>([]);
  useEffect(() => {
    let gathered = '';
    const stream = new EventSource(address);
    stream.onmessage = ({data}) => {
      if (!gathered) setTimeout(write, BEAT_MS);
      gathered += JSON.parse(String(data)) as string;
    };
    function write() {
      const piece = gathered;
      gathered = '';
      setBlocks(before => append(before, piece));
    }
    return () => stream.close();
  }, [address]);
  return (
    <main>
      <style>{LOOK}</style>
      {blocks.map((source, place) => (
        <Block key={place} source={source} />
      ))}
    </main>
  );
}

declare global {
  interface Window {
    showAnswer: (address: string) => void;
  }
}

window.showAnswer = address =>
  createRoot(document.getElementById('root')!).render(<Answer address={address} />);
