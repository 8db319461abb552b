import {memo} from 'react';
import Svg, {Path, Rect} from 'react-native-svg';
import {encode} from 'uqr';
import {drawModules} from '@/device/media/drawModules';
import {Picture} from '@/device/views/Picture';

/** Each run of dark modules in a row as one box. */
function outline(modules: boolean[][]): string {
  let path = '';
  modules.forEach((row, y) =>
    row.forEach((isDark, x) => {
      if (!isDark) return;
      if (!row[x - 1]) path += `M${x} ${y}`;
      if (!row[x + 1]) path += `H${x + 1}v1H${row.lastIndexOf(false, x) + 1}z`;
    }),
  );
  return path;
}

interface QrPictureProps {
  text: string;
  size: number;
  label: string;
}

/** Fine enough to be scanned from an album. */
const SAVED_PIXELS = 12;

/**
 * A text as a QR code, with the white edge that scanners need. Worked out once for each text.
 * In a browser it is a picture that can be saved: nobody can scan the screen of the phone in his hand.
 */
export const QrPicture = memo(function QrPicture({text, size, label}: QrPictureProps) {
  const code = encode(text, {ecc: 'M', border: 2});
  const uri = drawModules(code.data, SAVED_PIXELS);
  if (uri) return <Picture source={{uri}} accessibilityLabel={label} style={{width: size, height: size}} />;
  return (
    <Svg role="img" aria-label={label} width={size} height={size} viewBox={`0 0 ${code.size} ${code.size}`}>
      <Rect width={code.size} height={code.size} fill="#ffffff" />
      <Path d={outline(code.data)} fill="#000000" />
    </Svg>
  );
});
