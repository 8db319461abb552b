import {Image, StyleSheet, Text, View} from 'react-native';
import {getLocalImageSource} from '@/core/images';
import {useCreditContext} from '@/state/credits/CreditProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {HoverPopover} from '@/ui/layers/HoverPopover';
import {FishCoin, InviteGift} from '@/ui/icons';
import {POPOVER_PANEL} from '@/ui/layers/Menu';
import {RailEntry} from './RailEntry';

export function InviteEntry({onPress}: {onPress: () => void}) {
  const {Colors} = useThemeContext();
  const refreshCode = useCreditContext(credits => credits.refreshPersonalInvitationCode);
  return (
    <HoverPopover placement="right" offset={10} hasArrow contentStyle={styles.panel} content={<Reward />}>
      <RailEntry
        label="邀请好友"
        color={Colors.BRAND_1}
        onPress={() => {
          onPress();
          void refreshCode();
        }}
      >
        <InviteGift />
      </RailEntry>
    </HoverPopover>
  );
}

function Reward() {
  const {Colors} = useThemeContext();
  const plain = [styles.text, {color: Colors.TEXT_2}];
  return (
    <>
      <View style={styles.line}>
        <Image source={getLocalImageSource('credit/friends_3x.png')} style={styles.picture} />
        <Text style={[styles.title, {color: Colors.TEXT_1}]}>叫上外贸搭子，一起赚小鱼干</Text>
      </View>
      <View style={styles.line}>
        <Text style={plain}>邀请好友注册，你和TA各得</Text>
        <FishCoin size={14} />
        <Text style={[styles.text, styles.points, {color: Colors.BRAND_1}]}>100</Text>
        <Text style={plain}>小鱼干</Text>
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  panel: {...POPOVER_PANEL, gap: 6, paddingVertical: 12, paddingHorizontal: 16, pointerEvents: 'none'},
  line: {flexDirection: 'row', alignItems: 'center', gap: 4},
  picture: {width: 20, height: 20},
  title: {fontSize: 14, fontWeight: '500'},
  text: {fontSize: 13},
  points: {fontWeight: '700'},
});
