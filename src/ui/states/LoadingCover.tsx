import {StyleSheet, View} from 'react-native';
import {palette} from '../tokens';
import {LoadingComponent} from './LoadingComponent';

interface LoadingCoverProps {
  text?: string;
  zIndex?: number;
}

/** Lies over all of its parent during a wait. What it covers stays as it is, and keeps its place. */
export function LoadingCover({text, zIndex}: LoadingCoverProps) {
  return (
    <View style={[StyleSheet.absoluteFill, {zIndex}]}>
      <LoadingComponent isModal={false} displayText={text} backgroundColor={palette.white} />
    </View>
  );
}
