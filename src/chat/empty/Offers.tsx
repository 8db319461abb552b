import {useState} from 'react';
import {Image, StyleSheet, Text, View} from 'react-native';
import {getEnvVar} from '@/core/env';
import {isPureWeb} from '@/core/platform';
import {FROSTED_GLASS} from '@/device/views/frostedGlass';
import {useCreditContext} from '@/state/credits/CreditProvider';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {isOnHisOwn} from '@/state/workspace/roles';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {openAndTell} from '@/ui/openAndTell';
import {useResponsive} from '@/ui/responsive';
import {ms, palette} from '@/ui/tokens';
import {isLowWindow} from '@/ui/useIsCompact';
import {questionnaireAddress} from '../window/questionnaire';

/** The cards that float in the corner of a wide chat. */
export function Offers({isEmpty}: {isEmpty: boolean}) {
  const screen = useResponsive();
  const {width, height} = screen;
  // One above the other, they would reach up to the composer of an empty chat.
  const isSideBySide = isEmpty && (height < 820 || width < 1024);
  if (isEmpty && isLowWindow(screen)) return null;
  return (
    <>
      {isPureWeb() && <Questionnaire isBesideGroup={isSideBySide} />}
      {isEmpty && <CommunityGroup />}
    </>
  );
}

function Questionnaire({isBesideGroup}: {isBesideGroup: boolean}) {
  const {Colors} = useThemeContext();
  const user = useNavigationContext(workspace => workspace.userInfo);
  const credit = useCreditContext(credits => credits.credit);
  // The reward is given once, so it is offered only to whoever is known not to have it.
  const isOpen = useCreditContext(credits => credits.questionnaireRecords?.length === 0);
  if (!useNavigationContext(isOnHisOwn) || !isOpen || !user) return null;
  return (
    <GeneralPressable
      role="link"
      hoverType="shadow"
      onPress={() => void openAndTell(questionnaireAddress(user, credit))}
      style={[styles.card, styles.questionnaire, isBesideGroup && styles.besideGroup]}
    >
      <Text style={[styles.text, {color: Colors.TEXT_1}]}>
        {'填写调查问卷\n领取 '}
        <Text style={styles.reward}>100</Text> 小鱼干
      </Text>
    </GeneralPressable>
  );
}

function CommunityGroup() {
  const {Colors} = useThemeContext();
  const [hasFailed, setHasFailed] = useState(false);
  // Without its code the card leads nowhere.
  if (hasFailed) return null;
  return (
    <View style={[styles.card, styles.group, {backgroundColor: Colors.BRAND_10}]}>
      <Text style={styles.text}>{'加入外贸交流小组\n交流一手外贸资讯'}</Text>
      <Image
        aria-label="外贸交流小组二维码"
        source={{uri: getEnvVar('COMMUNITY_QR_CODE_URL')}}
        resizeMode="contain"
        onError={() => setHasFailed(true)}
        style={styles.code}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    position: 'absolute',
    right: 16,
    alignItems: 'center',
    width: 144,
    padding: 12,
    borderRadius: 16,
  },
  questionnaire: {...FROSTED_GLASS, bottom: 168, backgroundColor: 'rgba(252, 131, 188, 0.10)'},
  besideGroup: {right: 168, bottom: 16},
  group: {bottom: 16, gap: 12, paddingVertical: 14},
  text: {fontSize: ms(14), lineHeight: ms(20), textAlign: 'center', color: '#000000'},
  reward: {fontWeight: '700', color: palette.pink},
  code: {width: 60, height: 60, borderRadius: 4},
});
