import {useEffect, useState} from 'react';

const TEXTS = ['Hi，我是Tessaly', '你的外贸获客专家'] as const;

const TYPING_MS = 150;
const DELETING_MS = 100;
const READING_MS = 2000;
const BLINK_MS = 500;

interface Greeting {
  index: number;
  length: number;
  isDeleting: boolean;
}

export const FIRST_GREETING: Greeting = {index: 0, length: 0, isDeleting: false};

const textOf = ({index}: Greeting) => TEXTS[index] ?? TEXTS[0];

/** What comes next, and after how long. */
export function nextGreeting(now: Greeting): {greeting: Greeting; delayMs: number} {
  const {index, length, isDeleting} = now;
  if (!isDeleting) {
    return length < textOf(now).length
      ? {greeting: {...now, length: length + 1}, delayMs: TYPING_MS}
      : {greeting: {...now, isDeleting: true}, delayMs: READING_MS};
  }
  return length > 0
    ? {greeting: {...now, length: length - 1}, delayMs: DELETING_MS}
    : {greeting: {index: (index + 1) % TEXTS.length, length: 0, isDeleting: false}, delayMs: 0};
}

/** The greeting as far as it is typed. It runs only where it is shown, so it redraws nothing else. */
export function useGreetingText(): string {
  const [greeting, setGreeting] = useState(FIRST_GREETING);
  useEffect(() => {
    const next = nextGreeting(greeting);
    const timer = setTimeout(() => setGreeting(next.greeting), next.delayMs);
    return () => clearTimeout(timer);
  }, [greeting]);
  return textOf(greeting).slice(0, greeting.length);
}

export function useBlinkingCursor(): boolean {
  const [isShown, setIsShown] = useState(true);
  useEffect(() => {
    const timer = setInterval(() => setIsShown(shown => !shown), BLINK_MS);
    return () => clearInterval(timer);
  }, []);
  return isShown;
}
