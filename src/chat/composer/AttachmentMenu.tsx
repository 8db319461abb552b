import {Image} from 'expo-image';
import {StyleSheet, Text, View} from 'react-native';
import {getLocalImageSource} from '@/core/images';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {ms} from '@/ui/tokens';

export type ImageSource = 'gallery' | 'camera';

const TILES = {
  camera: {label: '相机', picture: 'icon/camera.png'},
  gallery: {label: '相册', picture: 'icon/photo.png'},
} as const satisfies Record<ImageSource, {label: string; picture: string}>;

type AttachmentMenuProps = {
  sources: ImageSource[];
  onSelect: (source: ImageSource) => void;
};

/** The phone's row of things to attach. */
export function AttachmentMenu({sources, onSelect}: AttachmentMenuProps) {
  const {Colors, getColor} = useThemeContext();
  const emptyTiles = 4 - sources.length;
  return (
    <View style={[styles.row, {borderColor: Colors.BORDER_1}]}>
      {sources.map(source => (
        <GeneralPressable
          key={source}
          hoverType="opacity"
          style={[styles.tile, {backgroundColor: getColor('chat_input_menu_item_bg')}]}
          accessibilityLabel={TILES[source].label}
          onPress={() => onSelect(source)}
        >
          <Image
            accessibilityLabel=""
            source={getLocalImageSource(TILES[source].picture)}
            style={styles.picture}
            contentFit="contain"
          />
          <Text style={[styles.label, {color: getColor('chat_input_menu_text')}]}>{TILES[source].label}</Text>
        </GeneralPressable>
      ))}
      {Array.from({length: emptyTiles}, (_, position) => (
        // Keeps the others in their places.
        <View key={position} style={styles.tile} />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {flexDirection: 'row', justifyContent: 'space-between', paddingTop: ms(12), borderTopWidth: 1},
  tile: {
    width: ms(64),
    height: ms(64),
    borderRadius: ms(12),
    alignItems: 'center',
    justifyContent: 'center',
    gap: ms(4),
  },
  picture: {width: ms(24), height: ms(24)},
  label: {fontSize: ms(12), lineHeight: ms(16)},
});
