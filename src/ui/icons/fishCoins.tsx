import {Fragment, useId} from 'react';
import Svg, {Defs, LinearGradient, Mask, Path, Rect, Stop} from 'react-native-svg';
import {palette} from '../tokens';
import {fishPath} from './fish';
import {solidIcon} from './glyph';
import type {IconProps} from './types';

export const FishCoin = solidIcon({grid: 16, size: 24, color: palette.brand_1, path: fishPath(8, 8, 15.4)});

const SMALL_FISH = fishPath(5.7, 4.4, 10.8);

export const FishCoinUnderline = solidIcon({
  grid: 12,
  color: '#ffffffff',
  path: `${fishPath(5.8, 5.6, 11)}M7.6 9.2h3a.6.6 0 0 1 0 1.2h-3a.6.6 0 0 1 0-1.2Z`,
});

/** The underlined fish in a fixed size, for the points button. */
export function ExtraFishCoin() {
  return (
    <Svg width={12} height={9} viewBox="0 0 12 9" fill="none">
      <Path d={`${SMALL_FISH}M7.7 7.6h3a.55.55 0 0 1 0 1.1h-3a.55.55 0 0 1 0-1.1Z`} fill={palette.white} />
    </Svg>
  );
}

export const FishCoinPlus = solidIcon({
  grid: 16,
  color: palette.white,
  path: `${fishPath(7.2, 6.4, 13.6)}M12.2 9.6a.7.7 0 0 1 .7.7v1.4h1.4a.7.7 0 0 1 0 1.4h-1.4v1.4a.7.7 0 0 1-1.4 0v-1.4h-1.4a.7.7 0 0 1 0-1.4h1.4v-1.4a.7.7 0 0 1 .7-.7Z`,
});

/**
 * Fish laid over each other. Each is followed by a white band just outside its edge: a wide stroke,
 * masked so that it never covers the fish itself.
 */
function Shoal({fish, color, width, height}: {fish: string[]; color: string; width: number; height: number}) {
  // Ids are shared by the whole page in a browser; a second coin must not take the first one's masks.
  const id = useId();
  return fish.map((path, index) => {
    const mask = `${id}fish${index}`;
    return (
      <Fragment key={mask}>
        <Path d={path} fill={color} />
        <Mask id={mask} maskUnits="userSpaceOnUse" x={-2} y={-2} width={width + 4} height={height + 4}>
          <Rect x={-2} y={-2} width={width + 4} height={height + 4} fill={palette.white} />
          <Path d={path} fill="black" />
        </Mask>
        <Path d={outlineOf(path)} stroke={palette.white} strokeWidth={2} mask={`url(#${mask})`} />
      </Fragment>
    );
  });
}

/** The first of the shapes in a path: a fish without its eye. */
const outlineOf = (path: string) => path.slice(0, path.search(/z/i) + 1);

const TWO_FISH = [fishPath(13.7, 6, 15), fishPath(8.6, 13.6, 16)];

export function DoubleFishCoin({size = 20}: IconProps) {
  return (
    <Svg width={size + 2} height={size} viewBox="0 0 22 20" fill="none">
      <Shoal fish={TWO_FISH} color={palette.brand_1} width={22} height={20} />
    </Svg>
  );
}

const THREE_FISH = [fishPath(6.9, 12.6, 12), fishPath(15.2, 6.4, 14.6), fishPath(14.8, 15.4, 14.6)];

export function TripleFishCoin({size = 22, color = palette.brand_1}: IconProps) {
  return (
    <Svg width={size + 2} height={size} viewBox="0 0 24 22" fill="none">
      <Shoal fish={THREE_FISH} color={color} width={24} height={22} />
    </Svg>
  );
}

const UPPER_FISH = fishPath(7.4, 5.3, 14.4, 24);
const INFINITY_SIGN =
  'M10.2 11.2c1.6 0 2.7 1 3.6 2 .9-1 2-2 3.6-2a3.9 3.9 0 0 1 0 7.8c-1.6 0-2.7-1-3.6-2-.9 1-2 2-3.6 2a3.9 3.9 0 0 1 0-7.8Zm0 2.6a1.3 1.3 0 0 0 0 2.6c.7 0 1.2-.6 1.8-1.3-.6-.7-1.1-1.3-1.8-1.3Zm7.2 0c-.7 0-1.2.6-1.8 1.3.6.7 1.1 1.3 1.8 1.3a1.3 1.3 0 0 0 0-2.6Z';

/** Without the eye and the loops, which the stroke would close at small sizes. */
const UNLIMITED_OUTLINE = outlineOf(UPPER_FISH) + outlineOf(INFINITY_SIGN);

export function UnlimitedFishCoin({size = 22, color = palette.pink}: IconProps) {
  return (
    <Svg width={size} height={size - 2} viewBox="0 0 22 20" fill="none">
      <Path d={UPPER_FISH} fill={color} />
      <Path d={INFINITY_SIGN} fill={color} />
      <Path d={UNLIMITED_OUTLINE} stroke="#EEF3F7" strokeWidth={1} />
    </Svg>
  );
}

export function UnlimitedFishCoinShining({size = 22}: IconProps) {
  const id = useId();
  return (
    <Svg width={size} height={size - 2} viewBox="0 0 22 20" fill="none">
      <Defs>
        <Shine id={`${id}fish`} x1={13.8968} y1={0.0306438} x2={0.591143} y2={6.71263} />
        <Shine id={`${id}infinity`} x1={6} y1={10.9541} x2={21.3856} y2={12.1971} />
      </Defs>
      <Path d={UPPER_FISH} fill={`url(#${id}fish)`} />
      <Path d={INFINITY_SIGN} fill={`url(#${id}infinity)`} />
      <Path d={UNLIMITED_OUTLINE} stroke={palette.white} strokeWidth={1} />
    </Svg>
  );
}

function Shine(line: {id: string; x1: number; y1: number; x2: number; y2: number}) {
  return (
    <LinearGradient {...line} gradientUnits="userSpaceOnUse">
      <Stop offset={0} stopColor="#FF886D" />
      <Stop offset={0.482626} stopColor="#C887FC" />
      <Stop offset={1} stopColor="#73CCFF" />
    </LinearGradient>
  );
}

/** A bent bar with an eye at its top and a barb inside its point. */
export function FishHook({size = 22, color = palette.brand_1}: IconProps) {
  return (
    <Svg width={size} height={size - 3} viewBox="0 0 22 19" fill="none">
      <Path
        d="M15.3.3a2.8 2.8 0 0 1 1.2 5.33V11.8A6.45 6.45 0 0 1 3.6 11.8V5.6c0-.7.8-1 1.3-.5l4.2 4.7c.5.6.1 1.4-.6 1.4H6v.6a4.05 4.05 0 0 0 8.1 0V5.63A2.8 2.8 0 0 1 15.3.3Zm0 1.7a1.1 1.1 0 1 0 0 2.2 1.1 1.1 0 0 0 0-2.2Z"
        fill={color}
        fillRule="evenodd"
      />
    </Svg>
  );
}

/** An outlined gift box with a fish beside it; always 25 × 26. */
export function InviteGift() {
  return (
    <Svg width={25} height={26} viewBox="0 0 25 26" fill="none">
      <Path d={GIFT_BOX} fill={palette.brand_1} fillRule="evenodd" />
      <Path d={GIFT_BOW} fill={palette.brand_1} fillRule="evenodd" />
      <Path d={fishPath(18.6, 20.6, 12)} fill={palette.brand_1} fillRule="evenodd" />
    </Svg>
  );
}

const GIFT_BOX =
  'M3.5 7.5h17A1.5 1.5 0 0 1 22 9v3a1.5 1.5 0 0 1-1.5 1.5V14.5h-1.7v-1h-5.95v3h-1.7v-3H5.2v7.3a1 1 0 0 0 1 1h3.6v1.7H6.2a2.7 2.7 0 0 1-2.7-2.7v-7.3A1.5 1.5 0 0 1 2 12V9a1.5 1.5 0 0 1 1.5-1.5Zm.2 1.7v2.6h7.45V9.2Zm9.15 0v2.6h7.45V9.2Z';
const GIFT_BOW =
  'M12 7.5H8a3 3 0 1 1 0-6c1.9 0 3.2 1.3 4 3.3.8-2 2.1-3.3 4-3.3a3 3 0 1 1 0 6Zm-1.3-1.7C10.1 4.2 9.2 3.2 8 3.2a1.3 1.3 0 0 0 0 2.6Zm2.6 0H16a1.3 1.3 0 0 0 0-2.6c-1.2 0-2.1 1-2.7 2.6Z';
