import {Image, type ImageStyle} from 'expo-image';
import {StyleSheet, Text, type StyleProp, type TextStyle} from 'react-native';
import {getEnvVar} from '@/core/env';
import {isMobile} from '@/core/platform';
import {hasFlagEmoji} from '@/device/views/hasFlagEmoji';
import {COUNTRY_NAMES, NAMELESS_COUNTRIES} from './countryNames';

type CountryTable = Readonly<Record<string, string | undefined>>;

// Codes come from outside; without a prototype a code such as "constructor" finds nothing.
const countryTable = (codes: readonly string[], valueOf: (code: string) => string): CountryTable =>
  Object.assign(Object.create(null), Object.fromEntries(codes.map(code => [code, valueOf(code)])));

const NAMED_COUNTRIES = Object.keys(COUNTRY_NAMES);
const COUNTRIES = [...NAMED_COUNTRIES, ...NAMELESS_COUNTRIES];
const IMAGE_BASE = getEnvVar('FLAG_IMAGE_URL', '');

/** Flag images by country code in lower case. */
export const countryFlagMap = countryTable(COUNTRIES, code => `${IMAGE_BASE}/w160/${code}.png`);

/** Chinese country names by country code in lower case. */
export const countryFlagNameMap = countryTable(NAMED_COUNTRIES, code => COUNTRY_NAMES[code] ?? '');

// A flag emoji is the code written in the letters from U+1F1E6 (A) on.
const emojiLetter = (letter: string) => String.fromCodePoint(0x1f1e6 + letter.charCodeAt(0) - 97);

/** The emoji for any two letters in lower case. */
export const flagEmojiOf = (code: string): string => [...code].map(emojiLetter).join('');
const countryFlagEmojiMap = countryTable(COUNTRIES, flagEmojiOf);

const FLAG_CLASS = 'icbu-icon-flag-';

/** The country in the class list of an inquiry row's flag, such as "icbu-icon-flag icbu-icon-flag-us". */
export function getCountryCode(classList?: string): string | undefined {
  for (const name of classList?.split(' ') ?? []) {
    // A class with "medium" tells the size of the flag.
    if (!name.startsWith(FLAG_CLASS) || name.includes('medium')) continue;
    const code = /flag-(\w+)/.exec(name)?.[1];
    if (code) return code.toLowerCase();
  }
  return undefined;
}

interface CountryFlagProps {
  /** The class list of the flag in an inquiry row. */
  countryStyle?: string;
  style?: StyleProp<TextStyle & ImageStyle>;
}

/** A buyer's flag: an emoji in the phone app; an image elsewhere, and wherever no font has the emoji. */
export function CountryFlag({countryStyle, style}: CountryFlagProps) {
  if (!countryStyle) return null;
  const code = getCountryCode(countryStyle) ?? '';
  const name = countryFlagNameMap[code];

  if (isMobile() && hasFlagEmoji()) {
    return (
      <Text style={[styles.emoji, style]} accessibilityLabel={name}>
        {countryFlagEmojiMap[code]}
      </Text>
    );
  }
  const address = countryFlagMap[code];
  if (!address) return null;
  return (
    <Image source={address} style={[styles.flag, style]} contentFit="contain" accessibilityLabel={name} />
  );
}

const styles = StyleSheet.create({
  emoji: {fontSize: 16},
  flag: {width: 16, height: 16},
});
