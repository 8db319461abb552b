import {StyleSheet, View} from 'react-native';
import {clamp} from '@/core/clamp';
import {MembershipPromoBubble} from '@/credits/MembershipPromoBubble';
import {useMembershipCentre} from '@/credits/useMembershipCentre';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {isOnHisOwn} from '@/state/workspace/roles';
import {useResponsive} from '@/ui/responsive';
import {ms} from '@/ui/tokens';

const MAX_WIDTH = 370;

/** Speaks out of the assistant's avatar below it. It takes room only while it has something to offer. */
export function Promotion({isWide = false}: {isWide?: boolean}) {
  const {width} = useResponsive();
  const openMembershipCentre = useMembershipCentre();
  // The organisation pays for its members, so nothing is offered to them.
  if (!useNavigationContext(isOnHisOwn)) return null;

  const takeOffer = () => {
    console.warn('用户点击立即开通');
    openMembershipCentre();
  };
  return (
    <View style={[isWide ? styles.wide : styles.narrow, {width: clamp(width - 16, ms(270), ms(MAX_WIDTH))}]}>
      <MembershipPromoBubble onPressCta={takeOffer} pointerLeft={ms(37.575 / 2 + (isWide ? 8 : 2))} />
    </View>
  );
}

const styles = StyleSheet.create({
  narrow: {marginLeft: ms(-8)},
  // It claims no width, so the greeting stays in the middle with it and without it.
  wide: {marginLeft: ms(-15), marginRight: ms(15 - MAX_WIDTH)},
});
