import {Text, type TextProps} from 'react-native';

type Rgb = readonly [number, number, number];

const PINK: Rgb = [252, 131, 188];
const VIOLET: Rgb = [200, 135, 252];
const SKY: Rgb = [115, 204, 255];

/** The colour at a place from 0 to 1. */
function shadeAt(place: number): string {
  const [from, to, part] = place < 0.5 ? [PINK, VIOLET, place * 2] : [VIOLET, SKY, place * 2 - 1];
  return `rgb(${from.map((start, at) => Math.round(start + ((to[at] ?? 0) - start) * part)).join(', ')})`;
}

/** A few words that run from pink to blue. Each character takes one shade, which every renderer can draw. */
export function GradientText({children, ...text}: Omit<TextProps, 'children'> & {children: string}) {
  const characters = [...children];
  return (
    <Text {...text}>
      {characters.map((character, at) => (
        <Text key={at} style={{color: shadeAt(at / Math.max(characters.length - 1, 1))}}>
          {character}
        </Text>
      ))}
    </Text>
  );
}
