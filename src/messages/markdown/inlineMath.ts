import type {Construct, Extension, State, TokenizeContext} from 'micromark-util-types';
import 'micromark-extension-math';

const DOLLAR = 36;
const FIRST_CHINESE = 0x2e80;
const isBlank = (code: number | null) => code === null || code <= 32;
const isDigit = (code: number | null) => code !== null && code >= 48 && code <= 57;

const closing: Construct = {
  partial: true,
  tokenize: (effects, ok, nok) => code => {
    effects.enter('mathTextSequence');
    effects.consume(code);
    effects.exit('mathTextSequence');
    return next => (isDigit(next) || next === DOLLAR ? nok(next) : ok(next));
  },
};

const dollarMath: Construct = {
  name: 'mathText',
  tokenize(this: TokenizeContext, effects, ok, nok) {
    const open: State = code => {
      effects.enter('mathText');
      effects.enter('mathTextSequence');
      effects.consume(code);
      effects.exit('mathTextSequence');
      return first;
    };
    const first: State = code => {
      if (isBlank(code) || code === DOLLAR) return nok(code);
      effects.enter('mathTextData');
      effects.consume(code);
      return inside;
    };
    const inside: State = code => {
      // "$80，按 $x$ 计算": what runs on through Chinese text is a price.
      if (code === null || code < 0 || code >= FIRST_CHINESE) return nok(code);
      if (code === DOLLAR) {
        if (isBlank(this.previous)) return nok(code);
        effects.exit('mathTextData');
        return effects.attempt(closing, end, nok)(code);
      }
      effects.consume(code);
      return inside;
    };
    const end: State = code => {
      effects.exit('mathText');
      return ok(code);
    };
    return open;
  },
};

/** "$x$" is maths only without blanks inside its marks and without a digit behind: most "$" here are prices. */
export const inlineMath: Extension = {text: {[DOLLAR]: dollarMath}};
