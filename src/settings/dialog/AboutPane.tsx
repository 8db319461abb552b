import {Image, StyleSheet, Text, View} from 'react-native';
import {getEnvVar} from '@/core/env';
import {getLocalImageSource} from '@/core/images';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {ReleaseList, type OpenReleases} from '../about/ReleaseList';

export function AboutPane({openReleases}: {openReleases: OpenReleases}) {
  const {Colors} = useThemeContext();
  const card = [styles.card, {borderColor: Colors.BORDER_1}];
  const label = [styles.label, {color: Colors.TEXT_2}];
  return (
    <View style={styles.pane}>
      <View style={card}>
        <Text role="heading" style={label}>
          关于Tessaly
        </Text>
        <View style={styles.brand}>
          <Image
            source={getLocalImageSource('tessaly/tessaly_220_2x.png')}
            aria-label="Tessaly"
            style={styles.logo}
          />
          <View>
            <Text style={[styles.name, {color: Colors.TEXT_1}]}>Tessaly</Text>
            <Text
              style={[styles.version, {color: Colors.TEXT_2}]}
            >{`V ${getEnvVar('DESKTOP_APP_VERSION', '')}`}</Text>
          </View>
        </View>
      </View>
      <View style={[card, styles.rest]}>
        <Text role="heading" style={label}>
          版本更新日志
        </Text>
        <ReleaseList open={openReleases} contentStyle={styles.releases} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  pane: {flex: 1, padding: 24, gap: 16},
  card: {borderWidth: 1, borderRadius: 12, overflow: 'hidden'},
  rest: {flex: 1},
  label: {
    paddingHorizontal: 16,
    paddingTop: 16,
    paddingBottom: 8,
    fontSize: 14,
    lineHeight: 20,
    fontWeight: '600',
  },
  brand: {flexDirection: 'row', alignItems: 'center', gap: 16, paddingHorizontal: 16, paddingBottom: 12},
  logo: {width: 100, height: 100},
  name: {fontSize: 22, lineHeight: 30, fontWeight: 'bold'},
  version: {fontSize: 14, lineHeight: 20},
  releases: {paddingHorizontal: 16, paddingTop: 4},
});
