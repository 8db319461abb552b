import {memo, useMemo, useState} from 'react';
import {oncePer} from '@/core/oncePer';
import {useThemeContext, type ColorThemeContext} from '@/ui/ColorThemeProvider';
import {copyAndTell} from '@/ui/copyAndTell';
import {isDiagram} from './diagram/isDiagram';
import {DynamicImageComponent} from './DynamicImageComponent';
import {LinkOpener, type LinkPress} from './LinkOpener';
import {DiagramSettings, type MarkdownLook, type MarkdownNodeComponents} from './look';
import {MarkdownDiagram} from './MarkdownDiagram';
import {MarkdownRendererView} from './MarkdownRendererView';
import {normalizeMarkdownContent} from './normalizeMarkdownContent';
import {readMarkdown} from './parsing/readMarkdown';
import {StreamCodeBlock} from './StreamCodeBlock';
import {getFontSize, getMarkdownStyles, getThemeColors} from './theme';

export interface MarkdownProps {
  /** The markdown to draw. It may grow from draw to draw: only what is new is read again. */
  content: string | undefined;
  /** Smaller diagrams. */
  isVerySmallScreen?: boolean;
  /** Colour of all text but links; the palette's "text_1" when absent. */
  textColor?: string;
  /** Colour of links and copy buttons; the palette's "link_1" when absent. */
  linkColorInput?: string;
  /** Base size before scaling to the screen, 14 when absent. */
  fontSize?: number;
  /** The text is still being written: diagrams wait, and marks that its end leaves open are closed. */
  deferMermaidRender?: boolean;
  /** On a phone, too, its texts can be marked where they stand. */
  isSelectable?: boolean;
}

const copyCode = (text: string) => copyAndTell(text, 'Copy of a code block failed:', '已复制到剪切板');

const components: MarkdownNodeComponents = {
  codeBlock: ({value, language, theme}) =>
    isDiagram(language) ? (
      <MarkdownDiagram content={value} />
    ) : (
      <StreamCodeBlock value={value} language={language} theme={theme} onCopy={copyCode} />
    ),
  image: ({url, alt}) => <DynamicImageComponent src={url} alt={alt} />,
};

/** Worked out once, not for every message of a chat. */
const themeOf = oncePer((getDesignedColor: ColorThemeContext['getDesignedColor']) => {
  const text = getDesignedColor('text_1');
  return getThemeColors({
    textColor: text,
    mutedTextColor: getDesignedColor('text_3'),
    linkColor: getDesignedColor('link_1'),
    codeBackgroundColor: getDesignedColor('bg_2'),
    codeBorderColor: getDesignedColor('border_2'),
    codeTextColor: text,
    quoteBorderColor: getDesignedColor('border_1'),
    tableHeavyBorderColor: getDesignedColor('border_1'),
    tableLightBorderColor: getDesignedColor('border_2'),
  });
});

interface MarkdownStreamViewProps {
  text: string;
  isGrowing: boolean;
  look: MarkdownLook;
}

/** Draws a text that may grow, reading on from where it stood. */
function MarkdownStreamView({text, isGrowing, look}: MarkdownStreamViewProps) {
  const [ast, setAst] = useState(() => readMarkdown(text, undefined, isGrowing));
  if (ast.text !== text || ast.isGrowing !== isGrowing) setAst(readMarkdown(text, ast, isGrowing));
  return <MarkdownRendererView ast={ast} look={look} />;
}

/** The app's one markdown view. Only changed properties draw it again. */
export const StreamMarkdownWrapper = memo(function StreamMarkdownWrapper({
  content,
  isVerySmallScreen = false,
  textColor,
  linkColorInput,
  fontSize,
  deferMermaidRender = false,
  isSelectable = false,
}: MarkdownProps) {
  const {getDesignedColor} = useThemeContext();
  const [linkPress, setLinkPress] = useState<LinkPress>();

  const look = useMemo((): MarkdownLook => {
    const theme = {
      ...themeOf(getDesignedColor),
      ...(textColor && {textColor, codeTextColor: textColor}),
      ...(linkColorInput && {linkColor: linkColorInput}),
    };
    const size = getFontSize(fontSize);
    return {
      theme,
      styles: getMarkdownStyles(theme, size, isSelectable),
      fontSize: size,
      components,
      onLinkPress: url => setLinkPress({url}),
      drawn: new WeakMap(),
    };
  }, [textColor, linkColorInput, fontSize, isSelectable, getDesignedColor]);

  const diagrams = useMemo(
    () => ({isDeferred: deferMermaidRender, isVerySmallScreen}),
    [deferMermaidRender, isVerySmallScreen],
  );

  return (
    <DiagramSettings.Provider value={diagrams}>
      <MarkdownStreamView
        text={normalizeMarkdownContent(content)}
        isGrowing={deferMermaidRender}
        look={look}
      />
      {linkPress && <LinkOpener press={linkPress} />}
    </DiagramSettings.Provider>
  );
});

export {StreamMarkdownWrapper as MarkdownComponents};
