import {StyleSheet, Text, View} from 'react-native';
import {Picture} from '@/device/views/Picture';
import type {SessionTag} from '@/onetalk/protocol';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {CountryFlag} from '@/ui/pictures/CountryFlag';
import {font, ms} from '@/ui/tokens';
import {pageAddress} from './pageAddress';

export function LevelIcon({address, size = 25}: {address: string; size?: number}) {
  if (!address) return null;
  return (
    <Picture
      source={{uri: pageAddress(address)}}
      contentFit="contain"
      accessibilityLabel="买家等级"
      style={{width: size, height: size}}
    />
  );
}

interface FlagAndLevelProps {
  inquirer: {countryStyle: string; levelTagIcon: string};
  levelSize?: number;
}

/** Where a buyer is from and how the marketplace ranks him. The rank never stands alone. */
export function FlagAndLevel({inquirer: {countryStyle, levelTagIcon}, levelSize}: FlagAndLevelProps) {
  if (!countryStyle) return null;
  return (
    <View style={styles.marks}>
      <CountryFlag countryStyle={countryStyle} />
      <LevelIcon address={levelTagIcon} size={levelSize} />
    </View>
  );
}

interface TagChipsProps {
  tags: readonly SessionTag[];
  /** The bar of a tag that has no colour of its own. */
  fallbackColor?: string;
  ground?: string;
  textColor?: string;
}

/** The tags that the seller gave a conversation in the inbox page. */
export function TagChips({tags, fallbackColor = '#6366f1', ground, textColor}: TagChipsProps) {
  const {Colors} = useThemeContext();
  if (tags.length === 0) return null;
  return (
    <View style={styles.tags}>
      {tags.map(({text, backgroundColor}, place) => (
        <View key={place} style={[styles.tag, {backgroundColor: ground ?? Colors.BG_3}]}>
          <View style={[styles.bar, {backgroundColor: backgroundColor || fallbackColor}]} />
          <Text numberOfLines={1} style={[styles.tagText, {color: textColor ?? Colors.TEXT_2}]}>
            {text}
          </Text>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  marks: {flexDirection: 'row', alignItems: 'center', gap: 4},
  tags: {flexDirection: 'row', flexWrap: 'wrap', columnGap: 8, rowGap: 4},
  tag: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    maxWidth: '100%',
    paddingHorizontal: 6,
    borderRadius: 4,
  },
  bar: {width: ms(4), height: ms(10), borderRadius: 2},
  tagText: {flexShrink: 1, fontSize: font.xs, lineHeight: ms(18)},
});
