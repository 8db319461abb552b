import FileText from 'lucide-react-native/icons/file-text';
import {StyleSheet, Text, View} from 'react-native';
import {NativeVideoPlayer} from '@/device/views/VideoPlayer';
import {OpenablePicture} from '@/messages/bubble/OpenablePicture';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {openAndTell} from '@/ui/openAndTell';
import {font, ms} from '@/ui/tokens';
import {pageAddress} from '../pageAddress';
import {withoutImages} from './cardLines';
import type {ContentProps} from './contentProps';
import {fileSizeLabel, OPEN_PICTURE} from './labels';
import {imagesOf, payloadOf} from './payload';
import {TextContent} from './TextContent';

/** All pictures of a message, and what was written with them. */
export function ImageContent({message}: ContentProps) {
  const {Colors} = useThemeContext();
  const images = imagesOf(message);
  const words = withoutImages(message.content);
  // The seller's own, whose bytes are gone, is nowhere to be seen, and the line below says so.
  if (images.length === 0 && !words && message._status === 'error') return null;
  if (images.length === 0) return <TextContent message={message} text={words} />;
  return (
    <View style={styles.pictures}>
      <View style={styles.rows}>
        {images.map((image, place) => (
          <OpenablePicture
            key={place}
            address={pageAddress(image)}
            label={OPEN_PICTURE}
            style={[images.length > 1 ? styles.oneOfMany : styles.only, {backgroundColor: Colors.BG_3}]}
          />
        ))}
      </View>
      {!!words && <TextContent message={message} text={words} />}
    </View>
  );
}

export function VideoContent({message}: ContentProps) {
  const {Colors, getColor} = useThemeContext();
  const {videoSrc} = payloadOf(message);
  return (
    <View style={[styles.wide, styles.frame, styles.centred, {backgroundColor: Colors.BG_3}]}>
      {videoSrc ? (
        <NativeVideoPlayer address={pageAddress(videoSrc)} label="Video message" />
      ) : (
        <Text style={[styles.videoText, {color: getColor('ali_primary')}]}>
          {message.content || '[VIDEO]'}
        </Text>
      )}
    </View>
  );
}

export function FileContent({message}: ContentProps) {
  const {Colors, getColor} = useThemeContext();
  const {fileName, fileSize, fileUrl} = payloadOf(message);
  return (
    <GeneralPressable
      aria-label={`Open file ${fileName ?? ''}`}
      disabled={!fileUrl}
      disabledOpecity={1}
      onPress={() => void openAndTell(pageAddress(fileUrl ?? ''))}
      style={[styles.file, {backgroundColor: getColor('ali_message_bubble_buyer')}]}
    >
      <View style={[styles.tile, styles.centred, {backgroundColor: Colors.BORDER_1}]}>
        <FileText size={ms(22)} color={getColor('ali_primary')} />
      </View>
      <View style={styles.fileTexts}>
        <Text style={[styles.fileName, {color: getColor('ali_message')}]}>
          {fileName || message.content || '[FILE]'}
        </Text>
        {!!fileSize && (
          <Text numberOfLines={1} style={[styles.fileSize, {color: getColor('ali_message_time')}]}>
            {fileSizeLabel(fileSize)}
          </Text>
        )}
      </View>
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  wide: {width: 360, maxWidth: '100%'},
  frame: {height: 200, borderRadius: 8, overflow: 'hidden'},
  centred: {alignItems: 'center', justifyContent: 'center'},
  pictures: {alignItems: 'flex-start', gap: 8},
  rows: {flexDirection: 'row', flexWrap: 'wrap', gap: 8, maxWidth: '100%'},
  only: {width: 360, maxWidth: '100%', height: 200, borderRadius: 8},
  oneOfMany: {width: 140, height: 140, borderRadius: 8},
  videoText: {padding: 12, fontSize: font.sm, textDecorationLine: 'underline'},
  file: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    width: 280,
    maxWidth: '100%',
    minHeight: 60,
    padding: 10,
    borderRadius: 8,
  },
  tile: {width: 40, height: 40, borderRadius: 8},
  fileTexts: {flex: 1, minWidth: 0},
  fileName: {fontSize: font.sm, lineHeight: ms(20), fontWeight: '500'},
  fileSize: {fontSize: font.xs, lineHeight: ms(18)},
});
