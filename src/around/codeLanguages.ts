export interface LanguageInfo {
  /** Text of the badge. */
  icon: string;
  color: string;
  bgColor: string;
}

/** Badge text and hue by the names of a language. */
const LANGUAGES: Record<string, readonly [icon: string, hue: string]> = {
  javascript: ['JS', 'yellow'],
  js: ['JS', 'yellow'],
  typescript: ['TS', 'blue'],
  ts: ['TS', 'blue'],
  python: ['PY', 'green'],
  py: ['PY', 'green'],
  json: ['JSON', 'orange'],
  html: ['HTML', 'red'],
  css: ['CSS', 'purple'],
  sql: ['SQL', 'cyan'],
  bash: ['SH', 'gray'],
  shell: ['SH', 'gray'],
  yaml: ['YAML', 'pink'],
  yml: ['YAML', 'pink'],
  go: ['GO', 'blue'],
  rust: ['RS', 'orange'],
  java: ['JAVA', 'red'],
  cpp: ['C++', 'blue'],
  'c++': ['C++', 'blue'],
  c: ['C', 'gray'],
  php: ['PHP', 'purple'],
  ruby: ['RB', 'red'],
  swift: ['SWIFT', 'orange'],
  kotlin: ['KT', 'blue'],
  dart: ['DART', 'blue'],
  mermaid: ['📊', 'indigo'],
};

/** For code around the app. */
export function getLanguageInfo(language: string): LanguageInfo {
  const name = language.toLowerCase();
  const [icon, hue] = (Object.hasOwn(LANGUAGES, name) && LANGUAGES[name]) || ['TXT', 'gray'];
  return {icon, color: `$${hue}10`, bgColor: `$${hue}3`};
}

export interface CodeBlock {
  language: string;
  content: string;
  /** Place among the blocks of the text. */
  index: number;
}

/** The fenced blocks of code in a markdown text. For code around the app. */
export const extractCodeBlocks = (text: string): CodeBlock[] =>
  [...text.matchAll(/```(\w+)?\n([\s\S]*?)```/g)].map(([, language = 'text', content = ''], index) => ({
    language,
    content: content.trim(),
    index,
  }));
