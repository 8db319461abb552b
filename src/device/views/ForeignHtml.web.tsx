import {memo, useState} from 'react';
import {ActivityIndicator, StyleSheet, View} from 'react-native';
import type {ForeignHtmlProps} from './ForeignHtml';

/** No script, no form, no way to the window around it, and an origin that is nobody's. Links open beside the app. */
export const ForeignHtml = memo(function ForeignHtml({html, label}: ForeignHtmlProps) {
  const [isLoaded, setIsLoaded] = useState(false);
  return (
    <View style={styles.page}>
      {/* Under the frame: the page covers it once it is drawn, while its load also waits for every picture. */}
      {!isLoaded && <ActivityIndicator color="#9ca3af" />}
      <iframe
        title={label}
        sandbox="allow-popups allow-popups-to-escape-sandbox"
        referrerPolicy="no-referrer"
        srcDoc={html}
        onLoad={() => setIsLoaded(true)}
        style={FILL}
      />
    </View>
  );
});

const FILL = {position: 'absolute', width: '100%', height: '100%', border: 0} as const;

const styles = StyleSheet.create({page: {flex: 1, justifyContent: 'center', backgroundColor: '#ffffff'}});
