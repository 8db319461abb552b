import {StyleSheet, Text, View} from 'react-native';
import {CountryFlag} from '@/ui/pictures/CountryFlag';
import * as Icons from '@/ui/icons';
import {GradientText} from '@/ui/GradientText';
import {NewVersionDot} from '@/ui/NewVersionDot';
import {Avatar} from '@/ui/pictures/Avatar';
import {QrPicture} from '@/ui/pictures/QrPicture';
import {Sample, Section} from './Section';

/** White icons are made for coloured ground, so every icon stands on both. */
export function IconSamples() {
  return (
    <Section title="图标">
      {Object.entries(Icons).map(([name, Icon]) => (
        <View key={name} style={styles.icon}>
          <View style={styles.ground}>
            <Icon />
          </View>
          <View style={[styles.ground, styles.dark]}>
            <Icon />
          </View>
          <Text numberOfLines={1} style={styles.name}>
            {name}
          </Text>
        </View>
      ))}
    </Section>
  );
}

export function FlagSamples() {
  return (
    <Section title="国旗">
      {['de', 'us', 'br', 'ae', 'jp'].map(code => (
        <View key={code} style={styles.icon}>
          <CountryFlag countryStyle={`icbu-icon-flag icbu-icon-flag-${code}`} />
          <Text style={styles.name}>{code}</Text>
        </View>
      ))}
    </Section>
  );
}

export function MarkSamples() {
  return (
    <Section title="标记">
      <Sample name="QR code">
        <QrPicture text="https://www.quenmark.example/download" size={96} label="下载二维码" />
      </Sample>
      <Sample name="avatar">
        <Avatar size={40} letter="林" />
      </Sample>
      <Sample name="gradient">
        <GradientText>无限小鱼干，畅聊一整年</GradientText>
      </Sample>
      <Sample name="new version">
        <NewVersionDot />
      </Sample>
    </Section>
  );
}

const styles = StyleSheet.create({
  icon: {width: 88, alignItems: 'center', gap: 4},
  ground: {minHeight: 36, width: '100%', alignItems: 'center', justifyContent: 'center', overflow: 'hidden'},
  dark: {backgroundColor: '#5C6985', borderRadius: 8},
  name: {fontSize: 11, color: '#6b7480', maxWidth: '100%'},
});
