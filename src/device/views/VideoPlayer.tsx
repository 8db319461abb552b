import {useVideoPlayer, VideoView} from 'expo-video';
import {StyleSheet} from 'react-native';

/** Fills its parent with a video and the system's own controls. */
export function NativeVideoPlayer({address, label}: {address: string; label: string}) {
  const player = useVideoPlayer(address);
  return (
    <VideoView
      player={player}
      nativeControls
      contentFit="cover"
      // The default surface lies outside the view tree: round corners do not clip it, and lists cannot turn it.
      surfaceType="textureView"
      accessibilityLabel={label}
      style={StyleSheet.absoluteFill}
    />
  );
}
