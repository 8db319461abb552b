import FileText from 'lucide-react-native/icons/file-text';
import {useState} from 'react';
import {Pressable, StyleSheet, Text, View} from 'react-native';
import {Picture} from '@/device/views/Picture';
import {NativeVideoPlayer} from '@/device/views/VideoPlayer';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {ModalLayer} from '@/ui/layers/ModalLayer';
import {openAndTell} from '@/ui/openAndTell';
import {font, ms} from '@/ui/tokens';
import {pageAddress} from '../pageAddress';
import type {ContentProps} from './contentProps';
import {fileSizeLabel} from './labels';
import {payloadOf} from './payload';

export function ImageContent({message}: ContentProps) {
  const {Colors} = useThemeContext();
  const [isViewed, setIsViewed] = useState(false);
  const address = message.url_list?.[0] ?? payloadOf(message).imageUrls?.[0];
  if (!address) return <View style={styles.wide} />;

  const source = {uri: pageAddress(address)};
  const close = () => setIsViewed(false);
  return (
    <>
      <GeneralPressable
        hoverType="opacity"
        aria-label="Image, tap to view full size"
        onPress={() => setIsViewed(true)}
        style={[styles.wide, styles.frame, {backgroundColor: Colors.BG_3}]}
      >
        <Picture source={source} accessibilityLabel="Image" style={styles.fill} />
      </GeneralPressable>
      <ModalLayer visible={isViewed} animationType="fade" label="大图" onRequestClose={close}>
        <Pressable role="button" aria-label="关闭" onPress={close} style={styles.viewer}>
          <Picture
            source={source}
            contentFit="contain"
            accessibilityLabel="Full size image"
            style={styles.fill}
          />
        </Pressable>
      </ModalLayer>
    </>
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
        <Text numberOfLines={2} style={[styles.fileName, {color: getColor('ali_message')}]}>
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
  fill: {width: '100%', height: '100%'},
  viewer: {flex: 1, backgroundColor: 'rgba(0, 0, 0, 0.9)'},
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
