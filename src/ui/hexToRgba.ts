import {clamp} from '@/core/clamp';

/** A colour of three or six hex digits, made see-through. One in another form comes back as it is. */
export function hexToRgba(hex: string, alpha: number): string {
  const digits = hex.replace('#', '').trim();
  const six = digits.length === 3 ? digits.replace(/./g, '$&$&') : digits;
  if (!/^[\da-f]{6}$/i.test(six)) return hex;
  const parts = [0, 2, 4].map(at => parseInt(six.slice(at, at + 2), 16));
  return `rgba(${parts.join(', ')}, ${clamp(alpha, 0, 1)})`;
}
