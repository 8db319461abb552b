import {useState} from 'react';
import {StyleSheet, Text} from 'react-native';
import {useAuthContext} from '@/core/session/AuthProvider';
import {showToast} from '@/core/toast';
import {CreditDetailModal} from '@/credits/CreditDetailModal';
import {openMembershipCentre} from '@/credits/openMembershipCentre';
import {RepeatedGlyph} from '@/device/views/RepeatedGlyph';
import {formatBalance} from '@/state/credits/points';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {FishCoin} from '@/ui/icons';
import {ms} from '@/ui/tokens';
import type {MobileNavigation} from '@/navigation/navigate';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {DESTINATIONS} from '@/navigation/destinations';
import {useGoTo} from '@/navigation/useGoTo';
import {ROUTES} from '@/core/constants';
import {isPureWeb} from '@/core/platform';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';
import {useCreditContext} from '@/state/credits/CreditProvider';
import {spendableOf} from '@/state/credits/spendable';
import {isOnHisOwn} from '@/state/workspace/roles';
import {useThemeContext} from '@/ui/ColorThemeProvider';

interface HeaderPointsBadgeProps {
  /** Logged when no browser takes the membership centre's address. */
  failureText: string;
  navigation?: MobileNavigation;
}

/** The points that are left. Leads to their details, or to the place where more are bought. */
export function HeaderPointsBadge({failureText, navigation}: HeaderPointsBadgeProps) {
  const {Colors} = useThemeContext();
  const session = useAuthContext(auth => auth.authData);
  const buysHimself = useNavigationContext(isOnHisOwn);
  const points = useCreditContext(spendableOf);
  const goTo = useGoTo(navigation);
  const openPath = useSimpleNavigation(router => router.navigate);
  const [isOpen, setIsOpen] = useState(false);

  const handlePress = async () => {
    if (!buysHimself) setIsOpen(true);
    else if (isPureWeb()) openPath(ROUTES.CREDIT_MODAL);
    else if (!session) goTo(DESTINATIONS.signIn);
    // The address holds the session, so it stays out of the log.
    else if (!(await openMembershipCentre(session, '/credit-modal?isMobile=true'))) {
      console.warn(failureText);
      showToast('无法打开会员中心，请稍后重试', 'error');
    }
  };

  return (
    <>
      <GeneralPressable
        aria-label={`剩余小鱼干 ${points === undefined ? '未知' : formatBalance(points)}`}
        hitSlop={{top: 12, bottom: 12, left: 4, right: 8}}
        onPress={() => void handlePress()}
        style={[styles.badge, {borderColor: Colors.BORDER_2, backgroundColor: Colors.BG_1}]}
      >
        <RepeatedGlyph look="points">
          <FishCoin size={ms(12)} />
        </RepeatedGlyph>
        <Text numberOfLines={1} style={[styles.points, {color: Colors.BRAND_1}]}>
          {formatBalance(points)}
        </Text>
      </GeneralPressable>
      <CreditDetailModal isOpen={isOpen} onClose={() => setIsOpen(false)} />
    </>
  );
}

const styles = StyleSheet.create({
  badge: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: ms(3),
    minHeight: ms(22),
    paddingHorizontal: ms(6),
    borderWidth: 1,
    borderRadius: ms(8),
  },
  points: {fontSize: ms(10), lineHeight: ms(14), fontWeight: '700', fontVariant: ['tabular-nums']},
});
