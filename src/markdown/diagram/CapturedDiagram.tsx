import {Image, StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {MONOSPACE} from '../theme';
import {useDiagramPicture} from './diagramPictures';

/** A diagram in a picture or on paper, where no page can be drawn: as it was seen on the screen, else its source. */
export function CapturedDiagram({content}: {content: string}) {
  const {getDesignedColor} = useThemeContext();
  const picture = useDiagramPicture(content);
  return (
    <View style={[styles.frame, {backgroundColor: getDesignedColor('bg_3')}]}>
      {picture ? (
        <Image
          source={{uri: picture.uri}}
          style={[styles.picture, {width: picture.width, aspectRatio: picture.width / picture.height}]}
        />
      ) : (
        <Text style={[styles.source, {color: getDesignedColor('text_1')}]}>{content.trim()}</Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: {width: '100%', padding: 16, marginVertical: 8, borderRadius: 12},
  picture: {maxWidth: '100%', alignSelf: 'center'},
  source: {fontFamily: MONOSPACE, fontSize: 14, lineHeight: 22},
});
