import {Image, StyleSheet} from 'react-native';
import {ROUTES} from '@/core/constants';
import {getLocalImageSource} from '@/core/images';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {HeaderBar} from '@/ui/layout/HeaderBar';

/** Tells the visitor of a share link whose page he reads, and leads him into the app. */
export function BrandBar() {
  const {Colors} = useThemeContext();
  const navigate = useSimpleNavigation(router => router.navigate);
  return (
    <HeaderBar color={Colors.GLASS_2}>
      <GeneralPressable
        role="link"
        aria-label="前往 Tessaly"
        hoverType="opacity"
        onPress={() => navigate(ROUTES.CHAT)}
        style={styles.brand}
      >
        <Image source={getLocalImageSource('tessaly/tessaly_head_3x.png')} style={styles.logo} />
        <Image
          source={getLocalImageSource('navigation/title.png')}
          resizeMode="contain"
          style={styles.name}
        />
      </GeneralPressable>
    </HeaderBar>
  );
}

const styles = StyleSheet.create({
  brand: {flexDirection: 'row', alignItems: 'center', gap: 4, height: 44, borderRadius: 8},
  logo: {width: 32, height: 32},
  name: {width: 59, height: 25},
});
