import {memo} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {detectPlatform} from '@/core/platform';
import {DEFAULT_STYLES} from './hostStyles';
import {OneTalkWebViewApp} from './OneTalkWebViewApp';
import {OneTalkWebViewDesktop} from './OneTalkWebViewDesktop';

/** The inbox page, in the host that fits the platform. */
export const OneTalkScraper = memo(function OneTalkScraper({
  platform = detectPlatform(),
}: {
  platform?: string;
}) {
  if (platform === 'app') return <OneTalkWebViewApp />;
  if (platform === 'desktop') return <OneTalkWebViewDesktop />;
  return (
    <View style={DEFAULT_STYLES.errorContainer}>
      <Text style={[DEFAULT_STYLES.errorTitle, styles.unknown]}>不支持的平台: {platform}</Text>
    </View>
  );
});

const styles = StyleSheet.create({unknown: {fontSize: 16}});
