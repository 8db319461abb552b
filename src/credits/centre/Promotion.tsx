import {useState} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GradientText} from '@/ui/GradientText';
import {Shape} from '@/ui/icons';
import {ms} from '@/ui/tokens';
import {CountDown} from '../CountDown';

/** Why a membership is worth it: the running offer, else what costs no points. */
export function Promotion({offerEnd}: {offerEnd: number | undefined}) {
  const {Colors} = useThemeContext();
  // The last second moves no button away from under a finger.
  const [room, setRoom] = useState(0);
  const line = [styles.line, {color: Colors.TEXT_2}];
  return (
    <View style={styles.block}>
      <View style={[styles.pill, {backgroundColor: Colors.BG_1, borderColor: Colors.BORDER_1}]}>
        <Shape size={14} />
        <Text style={[styles.pillText, {color: Colors.TEXT_1}]}>积分体系全新升级</Text>
      </View>
      <GradientText role="heading" style={styles.headline}>
        {offerEnd ? '限时专属特惠券' : '会员畅享日常对话'}
      </GradientText>
      {offerEnd ? (
        <View
          style={{minHeight: room}}
          onLayout={({nativeEvent}) => setRoom(Math.max(room, nativeEvent.layout.height))}
        >
          <CountDown targetTime={offerEnd} />
        </View>
      ) : (
        <View>
          <Text style={line}>日常会话·客户背调·批量获客（不含联系人邮箱、海关数据）——不扣任何小鱼干</Text>
          <Text style={line}>扣费场景提前告知，花多少你说了算</Text>
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  block: {alignItems: 'center', gap: 8},
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 10,
    borderWidth: 1,
    borderRadius: 99,
  },
  pillText: {fontSize: 12, lineHeight: 24},
  headline: {fontSize: ms(22), lineHeight: ms(30), fontWeight: '800'},
  line: {fontSize: 13, lineHeight: 20, textAlign: 'center'},
});
