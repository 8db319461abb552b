import type {CompileContext, Extension as TreeExtension} from 'mdast-util-from-markdown';
import type {Code, Construct, Effects, Extension, State, TokenizeContext} from 'micromark-util-types';

declare module 'micromark-util-types' {
  interface TokenTypeMap {
    bareAddress: 'bareAddress';
  }
}

// The usual extension lets an address run on through Chinese text ("https://a.com，欢迎"), and looks for
// e-mail addresses at every letter, which doubles the time that reading takes.

const HASH_LIKE_TRAIL = new Set([...'!"\'*,.:;?_~'].map(char => char.charCodeAt(0)));
const OPENING_PARENTHESIS = 40;
const CLOSING_PARENTHESIS = 41;
const LESS_THAN = 60;
const CLOSING_BRACKET = 93;
const FIRST_WIDE_PUNCTUATION = 0x2010;

const isAlphanumeric = (code: Code) =>
  code !== null && ((code >= 48 && code <= 57) || (code >= 65 && code <= 90) || (code >= 97 && code <= 122));

/** Blanks and line ends (which the parser writes as numbers below zero), "<", and Chinese text or punctuation. */
const endsAddress = (code: Code) =>
  code === null || code <= 32 || code === LESS_THAN || code === 0xa0 || code >= FIRST_WIDE_PUNCTUATION;

const trail: Construct = {
  partial: true,
  tokenize(effects, ok, nok) {
    return function inTrail(code) {
      if (endsAddress(code) || code === CLOSING_BRACKET || code === CLOSING_PARENTHESIS) return ok(code);
      if (!HASH_LIKE_TRAIL.has(code!)) return nok(code);
      effects.consume(code);
      return inTrail;
    };
  },
};

function isInsideLinkText(context: TokenizeContext) {
  for (let index = context.events.length - 1; index >= 0; index--) {
    // The parser marks a bracket so once its partner is found.
    const token = context.events[index]![1] as {type: string; _balanced?: boolean};
    // oxlint-disable-next-line no-underscore-dangle
    if ((token.type === 'labelLink' || token.type === 'labelImage') && !token._balanced) return true;
  }
  return false;
}

function addressBehind(prefixes: string[]): Construct {
  return {
    name: 'bareAddress',
    previous: code => !isAlphanumeric(code),
    tokenize(this: TokenizeContext, effects: Effects, ok: State, nok: State) {
      let seen = '';
      let openParentheses = 0;

      const start: State = code => {
        if (isInsideLinkText(this)) return nok(code);
        effects.enter('bareAddress');
        return prefix(code);
      };
      const prefix: State = code => {
        if (code === null || code < 0) return nok(code);
        seen += String.fromCharCode(code).toLowerCase();
        if (!prefixes.some(one => one.startsWith(seen))) return nok(code);
        effects.consume(code);
        return prefixes.includes(seen) ? first : prefix;
      };
      const first: State = code => (isAlphanumeric(code) ? inside(code) : nok(code));
      const inside: State = code => {
        if (endsAddress(code) || code === CLOSING_BRACKET) return end(code);
        if (code === CLOSING_PARENTHESIS && openParentheses === 0) return end(code);
        if (HASH_LIKE_TRAIL.has(code!)) return effects.check(trail, end, consume)(code);
        return consume(code);
      };
      const consume: State = code => {
        if (code === OPENING_PARENTHESIS) openParentheses++;
        if (code === CLOSING_PARENTHESIS) openParentheses--;
        effects.consume(code);
        return inside;
      };
      const end: State = code => {
        effects.exit('bareAddress');
        return ok(code);
      };
      return start;
    },
  };
}

const withScheme = addressBehind(['http://', 'https://']);
const withoutScheme = addressBehind(['www.']);

/** Reads an address that stands in the text without any marks as a link. */
export const bareAddress: Extension = {
  text: {72: withScheme, 104: withScheme, 87: withoutScheme, 119: withoutScheme},
};

export const bareAddressFromMarkdown: TreeExtension = {
  enter: {
    bareAddress(this: CompileContext, token) {
      const value = this.sliceSerialize(token);
      const url = /^www/i.test(value) ? `http://${value}` : value;
      this.enter({type: 'link', url, children: [{type: 'text', value}]}, token);
    },
  },
  exit: {
    bareAddress(this: CompileContext, token) {
      this.exit(token);
    },
  },
};
