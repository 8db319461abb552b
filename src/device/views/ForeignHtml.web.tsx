import {memo, useState} from 'react';
import {ActivityIndicator, StyleSheet, useWindowDimensions, View} from 'react-native';
import type {ForeignHtmlProps} from './ForeignHtml';

export const canBeWhole: boolean = true;

/** No script, no form, no way to the window around it, and an origin that is nobody's. Links open beside the app. */
export const ForeignHtml = memo(function ForeignHtml({html, label, isWhole}: ForeignHtmlProps) {
  const [isLoaded, setIsLoaded] = useState(false);
  const [height, setHeight] = useState(LEAST_HEIGHT);
  const {width} = useWindowDimensions();
  return (
    <View style={[styles.page, isWhole && {minHeight: height}]}>
      {/* Its origin is ours, so that it can be measured. That gives it no rights: it runs nothing and nobody sees it. */}
      {isWhole && (
        <iframe
          key={width}
          title=""
          aria-hidden
          tabIndex={-1}
          sandbox="allow-same-origin"
          referrerPolicy="no-referrer"
          srcDoc={html}
          onLoad={({currentTarget}) => setHeight(currentTarget.contentDocument!.documentElement.scrollHeight)}
          style={UNSEEN}
        />
      )}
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
/** Until the page has come with all its pictures, and for one that is only as high as its frame. */
const LEAST_HEIGHT = 160;
/** So low that it has a scroll bar wherever those take room: the height is rather too great than too small. */
const UNSEEN = {...FILL, height: LEAST_HEIGHT, visibility: 'hidden'} as const;

const styles = StyleSheet.create({page: {flex: 1, justifyContent: 'center', backgroundColor: '#ffffff'}});
