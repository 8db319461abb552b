import Svg, {Path} from 'react-native-svg';
import {RepeatedGlyph} from '@/device/views/RepeatedGlyph';
import {ms, palette} from '../tokens';
import type {IconProps} from './types';

/** The mobile header's own mark: it follows the screen's scale and takes no size or colour. */
export function Return(_props: IconProps) {
  const side = ms(24);
  return (
    <RepeatedGlyph look="return">
      <Svg width={side} height={side} viewBox="0 0 24 24" fill="none">
        <Path d="M4 8.5h16M4 15.5h9" stroke={palette.text_1} strokeWidth={1.667} strokeLinecap="round" />
      </Svg>
    </RepeatedGlyph>
  );
}
