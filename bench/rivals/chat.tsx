/** A conversation of plain bubbles in a much used list, set up as its guide to chats has it. */
import {useVirtualizer} from '@tanstack/react-virtual';
import {memo, useCallback, useEffect, useLayoutEffect, useRef, useState, type CSSProperties} from 'react';
import {createRoot} from 'react-dom/client';

/** Questions and answers take turns. */
interface Message {
  id: number;
  text: string;
}

function Chat({messages}: {messages: Message[]}) {
  const scroller = useRef<HTMLDivElement>(null);
  // oxlint-disable-next-line react-hooks/incompatible-library
  const virtualizer = useVirtualizer({
    count: messages.length,
    getScrollElement: () => scroller.current,
    estimateSize: () => 140,
    // By these it keeps the reader's place when older messages come.
    getItemKey: useCallback((place: number) => messages[place]!.id, [messages]),
    anchorTo: 'end',
    followOnAppend: true,
    scrollEndThreshold: 80,
    overscan: 6,
    directDomUpdates: true,
  });
  useLayoutEffect(() => virtualizer.scrollToEnd(), [virtualizer]);
  return (
    <div ref={scroller} data-testid="message-list" style={SCROLLER}>
      <div ref={virtualizer.containerRef} data-testid="message-rows" style={ROWS}>
        {virtualizer.getVirtualItems().map(({key, index}) => (
          <div key={key} ref={virtualizer.measureElement} data-index={index} style={ROW}>
            <Bubble text={messages[index]!.text} isQuestion={index % 2 === 0} />
          </div>
        ))}
      </div>
    </div>
  );
}

const Bubble = memo(function Bubble({text, isQuestion}: {text: string; isQuestion: boolean}) {
  return <div style={isQuestion ? QUESTION : ANSWER}>{text}</div>;
});

declare global {
  interface Window {
    showChat: (name: string, texts: string[]) => void;
    /** Lets the newest answer grow piece by piece. */
    growAnswer: (piece: string, times: number, everyMs: number) => Promise<void>;
  }
}

function Page() {
  const [chat, setChat] = useState({name: '', messages: [] as Message[]});
  const [isOpen, setIsOpen] = useState(false);
  useEffect(() => {
    window.showChat = (name, texts) => setChat({name, messages: texts.map((text, id) => ({id, text}))});
    window.growAnswer = async (piece, times, everyMs) => {
      for (let time = 0; time < times; time++) {
        setChat(({name, messages}) => {
          const {id, text} = messages.at(-1)!;
          return {name, messages: [...messages.slice(0, -1), {id, text: text + piece}]};
        });
        await new Promise(resolve => setTimeout(resolve, everyMs));
      }
    };
  }, []);
  if (!isOpen) return <button onClick={() => setIsOpen(true)}>{chat.name}</button>;
  return (
    <div style={SCREEN}>
      <button onClick={() => setIsOpen(false)}>返回</button>
      <Chat messages={chat.messages} />
    </div>
  );
}

const SCREEN: CSSProperties = {display: 'flex', flexDirection: 'column', height: '100vh'};
const SCROLLER: CSSProperties = {flex: '1 1 0', overflowY: 'auto', overflowAnchor: 'none', contain: 'strict'};
const ROWS: CSSProperties = {position: 'relative', width: '100%'};
const ROW: CSSProperties = {position: 'absolute', top: 0, left: 0, width: '100%', display: 'flex'};
const BUBBLE: CSSProperties = {
  padding: 12,
  borderRadius: 12,
  whiteSpace: 'pre-wrap',
  font: '16px sans-serif',
};
// As high as the app's rows with all that belongs to them, so that both scroll equally far.
const QUESTION: CSSProperties = {
  ...BUBBLE,
  minHeight: 80,
  margin: '0 16px 16px auto',
  background: '#e5edff',
};
const ANSWER: CSSProperties = {...BUBBLE, minHeight: 114, margin: '0 16px 16px', background: '#f3f4f6'};

createRoot(document.getElementById('root')!).render(<Page />);
