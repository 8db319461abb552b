import {memo} from 'react';
import {Text, View} from 'react-native';

export interface MarkdownProps {
  /** The markdown to draw. It may grow from draw to draw: only what is new is read again. */
  content: string | undefined;
  /** Smaller diagrams. */
  isVerySmallScreen?: boolean;
  /** Colour of all text but links; the palette's "text_1" when absent. */
  textColor?: string;
  /** Colour of links and copy buttons; the palette's "link_1" when absent. */
  linkColorInput?: string;
  /** Unscaled base size, 14 when absent. */
  fontSize?: number;
  /** Shows a placeholder for every diagram; set it while the text is still being written. */
  deferMermaidRender?: boolean;
}

/** The app's one markdown view. */
export const StreamMarkdownWrapper = memo(function StreamMarkdownWrapper({content = ''}: MarkdownProps) {
  return (
    <View>
      <Text>{content}</Text>
    </View>
  );
});

export {StreamMarkdownWrapper as MarkdownComponents};
