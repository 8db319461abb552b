import Svg, {Circle, Path, Rect} from 'react-native-svg';

const stroke = {fill: 'none', strokeWidth: 1.8, strokeLinecap: 'round', strokeLinejoin: 'round'} as const;

interface IconProps {
  color: string;
}

export function HandsetIcon({color}: IconProps) {
  return (
    <Svg width={24} height={24} viewBox="0 0 24 24">
      <Rect x={6.5} y={2.5} width={11} height={19} rx={2.6} stroke={color} {...stroke} />
      <Path d="M10.8 18.4h2.4" stroke={color} {...stroke} />
    </Svg>
  );
}

export function EnvelopeIcon({color}: IconProps) {
  return (
    <Svg width={24} height={24} viewBox="0 0 24 24">
      <Rect x={3} y={5} width={18} height={14} rx={2.6} stroke={color} {...stroke} />
      <Path d="m3.8 7 6.9 5.3a2.1 2.1 0 0 0 2.6 0L20.2 7" stroke={color} {...stroke} />
    </Svg>
  );
}

/** An empty ring, or a filled disc with a tick. */
export function AgreementCircle({color, checked}: IconProps & {checked: boolean}) {
  return (
    <Svg width={16} height={16} viewBox="0 0 16 16">
      <Circle cx={8} cy={8} r={7.25} stroke={color} strokeWidth={1.5} fill={checked ? color : 'none'} />
      {checked && <Path d="m4.9 8.2 2.2 2.2 4.1-4.5" stroke="#ffffff" {...stroke} />}
    </Svg>
  );
}
