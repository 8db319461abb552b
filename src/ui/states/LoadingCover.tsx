import {StyleSheet, View} from 'react-native';
import {palette} from '../tokens';
import {LoadingComponent} from './LoadingComponent';

interface LoadingCoverProps {
  text?: string;
  /** Lets a hint of what lies under it through. */
  isSheer?: boolean;
  zIndex?: number;
}

/** Lies over all of its parent during a wait. What it covers stays as it is, and keeps its place. */
export function LoadingCover({text, isSheer = false, zIndex}: LoadingCoverProps) {
  return (
    <View style={[StyleSheet.absoluteFill, {zIndex}]}>
      <LoadingComponent
        isModal={false}
        displayText={text}
        backgroundColor={isSheer ? 'rgba(255, 255, 255, 0.85)' : palette.white}
      />
    </View>
  );
}
