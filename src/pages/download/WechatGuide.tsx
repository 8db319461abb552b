import {Pressable, StyleSheet, Text, useWindowDimensions, View} from 'react-native';
import Svg, {Path} from 'react-native-svg';
import {ModalLayer} from '@/ui/layers/ModalLayer';
import {palette} from '@/ui/tokens';
import {buildWechatGuideArrow, GUIDE_BOX_WIDTH} from './guideArrow';

/** Points at the menu by which a visitor leaves WeChat's own browser. */
export function WechatGuide({visible, onClose}: {visible: boolean; onClose: () => void}) {
  const {width, height} = useWindowDimensions();
  const arrow = buildWechatGuideArrow(width);
  return (
    <ModalLayer visible={visible} animationType="fade" label="在浏览器中打开" onRequestClose={onClose}>
      <Pressable role="button" onPress={onClose} style={styles.shade}>
        <Svg width={width} height={height} style={styles.canvas}>
          <Path
            d={arrow.dashedPath}
            fill="none"
            stroke={palette.white}
            strokeWidth={1.6}
            strokeLinecap="round"
            strokeLinejoin="round"
            strokeDasharray="6 6"
          />
          <Path d={arrow.arrowHeadPath} fill={palette.white} />
        </Svg>
        <View style={[styles.place, {top: arrow.bubbleTop, right: arrow.bubbleRight}]}>
          <View style={styles.box}>
            <Text style={styles.line}>点击右上角 ···</Text>
            <Text style={styles.line}>选择“在浏览器中打开”</Text>
          </View>
        </View>
        <Text style={styles.hint}>点击任意空白处关闭</Text>
      </Pressable>
    </ModalLayer>
  );
}

const styles = StyleSheet.create({
  shade: {flex: 1, backgroundColor: 'rgba(0, 0, 0, 0.6)'},
  canvas: {position: 'absolute', pointerEvents: 'none'},
  place: {position: 'absolute', width: GUIDE_BOX_WIDTH, alignItems: 'flex-end'},
  box: {
    paddingHorizontal: 14,
    paddingVertical: 10,
    borderRadius: 10,
    borderWidth: 1,
    borderColor: 'rgba(255, 255, 255, 0.35)',
    backgroundColor: 'rgba(0, 0, 0, 0.35)',
  },
  line: {fontSize: 14, lineHeight: 22, textAlign: 'right', color: palette.white},
  hint: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 44,
    fontSize: 13,
    textAlign: 'center',
    color: palette.white,
  },
});
