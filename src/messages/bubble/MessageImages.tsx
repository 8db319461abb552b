import {memo} from 'react';
import {ScrollView, StyleSheet, View} from 'react-native';
import {objectAddress} from '@/core/request/objectPath';
import type {ChatFile} from '@/state/chat/types';
import {OpenablePicture} from './OpenablePicture';

interface MessageImagesProps {
  files: ChatFile[];
  /** False in a picture, where nothing can be pressed or scrolled. */
  canOpen: boolean;
}

export const MessageImages = memo(function MessageImages({files, canOpen}: MessageImagesProps) {
  const pictures = files
    .filter(Boolean)
    .map(({key}, position) => (
      <OpenablePicture
        key={position}
        address={objectAddress('public', key ?? '') ?? ''}
        label={`查看图片 ${position + 1}`}
        canOpen={canOpen}
        style={styles.picture}
      />
    ));
  if (!canOpen) return <View style={[styles.row, styles.wrapped]}>{pictures}</View>;
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      style={styles.scroller}
      contentContainerStyle={styles.row}
    >
      {pictures}
    </ScrollView>
  );
});

const styles = StyleSheet.create({
  scroller: {flexGrow: 0, maxWidth: '100%'},
  row: {flexDirection: 'row', gap: 8},
  wrapped: {flexWrap: 'wrap', justifyContent: 'flex-end'},
  picture: {width: 100, height: 100, borderRadius: 8},
});
