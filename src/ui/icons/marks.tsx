import Svg, {Circle, Path} from 'react-native-svg';
import {palette} from '../tokens';
import {solidIcon} from './glyph';
import type {IconProps} from './types';

const AliPayMark = solidIcon({
  grid: 1024,
  size: 24,
  color: '#06B4FD',
  evenOdd: true,
  path: 'M32 512c0 -265 215 -480 480 -480c265 0 480 215 480 480c0 58 -10 114 -29 166c-50 -11 -110 -30 -194 -56c-32 -11 -74 -27 -122 -44c30 -53 52 -109 66 -168h-156v-57h191v-32h-191v-95h-78c-14 0 -14 14 -14 14v81h-193v32h193v57h-160v32h310c-11 38 -26 75 -45 110c-100 -33 -208 -61 -275 -44c-43 11 -71 30 -87 50c-75 92 -21 231 137 231c93 0 183 -53 253 -139c93 45 267 119 307 137c-87 124 -231 205 -393 205c-265 0 -480 -215 -480 -480zM231 584c20 -18 57 -27 77 -29c73 -7 141 21 221 60c-56 74 -128 120 -199 120c-123 0 -160 -98 -99 -151z',
});

const WechatPayMark = solidIcon({
  grid: 1024,
  size: 24,
  color: '#6BCC03',
  evenOdd: true,
  path: 'M512 96C252 96 48 262 48 470c0 118 66 222 168 290l-34 122a20 20 0 0 0 30 22l148-86c48 14 98 22 152 22 260 0 464-166 464-370S772 96 512 96ZM420 640c-16 8-34 2-42-14l-84-168c-10-20 12-40 32-28l92 62c16 10 36 12 54 4l344-158-396 302Z',
});

/** Screens pass an empty colour for the service's own. */
export function AliPay({size, color}: IconProps) {
  return <AliPayMark size={size} color={color || undefined} />;
}

export function WechatPay({size, color}: IconProps) {
  return <WechatPayMark size={size} color={color || undefined} />;
}

export const AliTM = solidIcon({
  grid: 24,
  color: palette.text_1,
  opacity: 0.15,
  evenOdd: true,
  path: 'M12 3c5.4 0 9.5 3.5 9.5 8s-4.1 8-9.5 8c-.9 0-1.8-.1-2.6-.3L5.3 21.2a.6.6 0 0 1-.9-.6l.4-3.7C3.3 15.4 2.5 13.3 2.5 11c0-4.5 4.1-8 9.5-8ZM8.5 9.4a1.6 1.6 0 1 0 0 3.2 1.6 1.6 0 0 0 0-3.2ZM15.5 9.4a1.6 1.6 0 1 0 0 3.2 1.6 1.6 0 0 0 0-3.2Z',
});

export const Linkedin = solidIcon({
  grid: 14,
  color: '#3366BB',
  evenOdd: true,
  path: 'M2 1h10a1 1 0 0 1 1 1v10a1 1 0 0 1-1 1H2a1 1 0 0 1-1-1V2a1 1 0 0 1 1-1ZM4.05 2.9a1 1 0 1 0 0 2 1 1 0 0 0 0-2ZM3.2 5.7v5.4h1.7V5.7ZM6 5.7v5.4h1.7V8.3c0-.8.3-1.3 1-1.3s.9.5.9 1.3v2.8h1.7V8c0-1.5-.8-2.4-2-2.4-.7 0-1.3.3-1.6.9v-.8Z',
});

export function Ellipse4({size = 8, color = '#3BB4FF'}: IconProps) {
  return (
    <Svg width={size} height={size} viewBox="0 0 8 8" fill="none">
      <Circle cx={4} cy={4} r={4} fill={color} />
    </Svg>
  );
}

/** Three sparkles; a little wider than high. */
export function Shape({size = 13, color = palette.brand_1}: IconProps) {
  return (
    <Svg width={size + 1} height={size} viewBox="0 0 14 13" fill="none">
      <Path
        d="M9 1.5c.6 3.3 1.7 4.4 5 5-3.3.6-4.4 1.7-5 5-.6-3.3-1.7-4.4-5-5 3.3-.6 4.4-1.7 5-5ZM3 0c.3 1.7.8 2.2 2.5 2.5C3.8 2.8 3.3 3.3 3 5 2.7 3.3 2.2 2.8.5 2.5 2.2 2.2 2.7 1.7 3 0ZM2.8 8.5c.3 1.5.7 2 2.2 2.25-1.5.3-1.9.75-2.2 2.25-.3-1.5-.7-1.95-2.2-2.25 1.5-.25 1.9-.75 2.2-2.25Z"
        fill={color}
      />
    </Svg>
  );
}
