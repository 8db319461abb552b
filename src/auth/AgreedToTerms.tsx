import {Pressable, StyleSheet, Text, View} from 'react-native';
import {keepFocus} from '@/device/repairs/keepFocus';
import {DESTINATIONS} from '@/navigation/destinations';
import type {MobileNavigation} from '@/navigation/navigate';
import {useGoTo} from '@/navigation/useGoTo';
import {useLoginContext} from '@/state/login/LoginProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {AgreementCircle} from './icons';

interface AgreedToTermsProps {
  navigation?: MobileNavigation;
  center?: boolean;
}

export function AgreedToTerms({navigation, center = false}: AgreedToTermsProps) {
  const {Colors} = useThemeContext();
  const goTo = useGoTo(navigation);
  const agreed = useLoginContext(login => login.agreedToTerms);
  const setAgreed = useLoginContext(login => login.setAgreedToTerms);

  const link = (text: string, open: () => void) => (
    <Text role="link" onPress={open} style={[styles.link, {color: Colors.BRAND_1}]}>
      {text}
    </Text>
  );

  return (
    <View style={[styles.row, center && styles.centered]}>
      <Pressable
        // The field above keeps the keyboard, whose Enter key goes on.
        {...keepFocus}
        role="checkbox"
        aria-checked={agreed}
        aria-label="已阅读并同意用户协议和隐私政策"
        onPress={() => setAgreed(!agreed)}
        style={({pressed}) => [styles.circle, pressed && styles.pressed]}
      >
        <AgreementCircle checked={agreed} color={Colors.BRAND_1} />
      </Pressable>
      <Text style={[styles.sentence, {color: Colors.TEXT_2}]}>
        已阅读并同意 Tessaly 的 {link('用户协议', () => goTo(DESTINATIONS.terms))} 和{' '}
        {link('隐私政策', () => goTo(DESTINATIONS.privacy))}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  row: {flexDirection: 'row', alignItems: 'center'},
  centered: {alignSelf: 'stretch', justifyContent: 'center'},
  // A touch area of 44 around a circle of 16, without taking its room. The focus frame keeps to the circle.
  circle: {padding: 14, margin: -14, marginRight: -8, borderRadius: 22, outlineOffset: -12},
  pressed: {opacity: 0.6},
  sentence: {fontSize: 13, lineHeight: 20, flexShrink: 1},
  link: {textDecorationLine: 'underline'},
});
