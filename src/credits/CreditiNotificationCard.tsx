import {Image, StyleSheet, Text, View} from 'react-native';
import type {NotifyMessage} from '@/api/credits';
import {getLocalImageSource} from '@/core/images';
import {formatPoints} from '@/state/credits/points';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {FROSTED_GLASS} from '@/device/views/frostedGlass';
import {palette} from '@/ui/tokens';
import {Coins, type FishType} from './Coins';

export interface Reward {
  preText: string;
  fishType: FishType | (string & {});
  points: number;
  postText: string;
  imagePath: string;
}

const postText = '小鱼干已到账';
const HUNDRED = {fishType: 'double', points: 100, postText, imagePath: 'credit/free_points_100_3x.png'};

/** What each kind of notice tells. The notice itself names no amount. */
export const REWARDS: ReadonlyMap<NotifyMessage['type'], Reward> = new Map([
  ['inviter', {...HUNDRED, preText: '成功邀请好友，'}],
  ['invitee', {...HUNDRED, preText: '好友邀请奖励'}],
  ['questionnaire', {...HUNDRED, preText: '问卷填写奖励'}],
  [
    'free',
    {preText: '每日赠送', fishType: 'single', points: 50, postText, imagePath: 'credit/free_points_3x.png'},
  ],
  [
    'subscription',
    {
      preText: '邀请好友开通会员，',
      fishType: 'triple',
      points: 400,
      postText,
      imagePath: 'credit/free_points_400_3x.png',
    },
  ],
]);

/** Tells that points have arrived. The name is spelled so everywhere. */
export function CreditiNotificationCard({onClose, ...reward}: Reward & {onClose: () => void}) {
  const {Colors} = useThemeContext();
  const plain = [styles.text, {color: Colors.TEXT_1}];
  return (
    <View
      role="status"
      style={[styles.card, FROSTED_GLASS, {backgroundColor: Colors.GLASS_1, borderColor: Colors.BORDER_1}]}
    >
      <Image source={getLocalImageSource(reward.imagePath)} accessible={false} style={styles.picture} />
      <View style={styles.sentence}>
        <Text style={[plain, styles.before]}>{reward.preText}</Text>
        <View style={styles.amount}>
          <Coins fishType={reward.fishType} size={20} />
          <Text style={[styles.text, styles.points, {color: Colors.BRAND_1}]}>
            {formatPoints(reward.points)}
          </Text>
        </View>
        {/* One by one, so that the line may break between any two. */}
        {[...reward.postText].map((character, at) => (
          <Text key={at} style={plain}>
            {character}
          </Text>
        ))}
      </View>
      <GeneralPressable
        hoverType="opacity"
        onPress={() => onClose()}
        style={[styles.button, {backgroundColor: Colors.BRAND_1}]}
      >
        <Text style={[styles.text, styles.onBrand]}>知道了</Text>
      </GeneralPressable>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    width: 391,
    maxWidth: '100%',
    flexDirection: 'row',
    // Over a narrow list panel the button takes a line of its own.
    flexWrap: 'wrap',
    justifyContent: 'flex-end',
    alignItems: 'center',
    columnGap: 8,
    rowGap: 4,
    padding: 10,
    borderWidth: 1,
    borderRadius: 16,
    boxShadow: '0 2px 12px rgba(0, 0, 0, 0.1)',
  },
  picture: {width: 56, height: 56},
  sentence: {flex: 1, minWidth: 120, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center'},
  text: {fontSize: 14, lineHeight: 22},
  before: {marginRight: 4},
  amount: {flexDirection: 'row', alignItems: 'center'},
  points: {marginHorizontal: 4, fontWeight: '700'},
  button: {paddingHorizontal: 12, paddingVertical: 5, borderRadius: 8},
  onBrand: {color: palette.white, fontWeight: '500'},
});
