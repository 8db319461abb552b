import {memo, useEffect, useMemo, useRef, useState, type ComponentRef} from 'react';
import {ScrollView, StyleSheet, Text, View} from 'react-native';
import {onReconnect} from '@/core/request/onReconnect';
import {EmbeddedPage, type EmbeddedPageSettings} from '@/device/views/EmbeddedPage';
import {OnPaper} from '@/device/views/OnPaper';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {EmptyNote} from '@/ui/states/EmptyNote';
import {MONOSPACE} from '../theme';
import {CapturedDiagram} from './CapturedDiagram';
import {rememberDiagramPicture, type DiagramPicture} from './diagramPictures';
import {useLiveDiagram} from './liveDiagrams';
import {getMermaidPage} from './mermaidPage';

/** A source that keeps changing is drawn once it has been still for this long. */
const SETTLE_MS = 400;
const FIRST_HEIGHT = 300;
const LOWEST = 200;

const PAGE_SETTINGS: EmbeddedPageSettings = {
  originWhitelist: ['*'],
  javaScriptEnabled: true,
  domStorageEnabled: true,
  scalesPageToFit: false,
  scrollEnabled: true,
  nestedScrollEnabled: true,
  showsHorizontalScrollIndicator: true,
  showsVerticalScrollIndicator: true,
  bounces: false,
  allowsInlineMediaPlayback: true,
  mediaPlaybackRequiresUserAction: false,
};

function useSettled(source: string) {
  const [settled, setSettled] = useState(source);
  useEffect(() => {
    if (source === settled) return;
    const timer = setTimeout(() => setSettled(source), SETTLE_MS);
    return () => clearTimeout(timer);
  }, [source, settled]);
  return settled;
}

type PageMessage =
  | {type: 'diagramHeight'; height: number}
  | ({type: 'diagramPicture'} & DiagramPicture)
  | {type: 'error'; message: string};

function readMessage(text: string): PageMessage | undefined {
  try {
    return JSON.parse(text) as PageMessage;
  } catch (error) {
    console.warn('Failed to parse WebView message:', error);
    return undefined;
  }
}

interface MobileMermaidDiagramProps {
  /** The diagram's source as the text holds it. */
  content: string;
  isVerySmallScreen: boolean;
}

/** A diagram, drawn by a page of its own, with its source one tap away. */
export const MobileMermaidDiagram = memo(function MobileMermaidDiagram({
  content,
  isVerySmallScreen,
}: MobileMermaidDiagramProps) {
  const {getDesignedColor} = useThemeContext();
  const frame = useRef<ComponentRef<typeof View>>(null);
  const isLive = useLiveDiagram(frame);
  const [mode, setMode] = useState<'diagram' | 'source'>('diagram');
  const [height, setHeight] = useState(FIRST_HEIGHT);
  const [hasFailed, setHasFailed] = useState(false);
  const settled = useSettled(content);
  const page = useMemo(() => ({html: getMermaidPage(settled)}), [settled]);

  // Only when the network is back, and never by a timer: some networks always block the library, and each try loads a
  // whole page.
  useEffect(() => (hasFailed ? onReconnect(() => setHasFailed(false)) : undefined), [hasFailed]);

  function receive(text: string) {
    const message = readMessage(text);
    if (message?.type === 'diagramHeight') setHeight(Math.max(message.height, LOWEST));
    else if (message?.type === 'diagramPicture') rememberDiagramPicture(settled, message);
    else if (message?.type === 'error') {
      // The drawing library could not be fetched.
      console.error('Mermaid rendering error:', message.message);
      setHasFailed(true);
    }
  }

  const background = {backgroundColor: getDesignedColor('bg_3')};
  const textColor = {color: getDesignedColor('text_1')};
  const tab = (value: typeof mode, text: string, label: string) => (
    <GeneralPressable
      role="radio"
      aria-label={label}
      aria-checked={mode === value}
      hoverType="opacity"
      hitSlop={{top: 8, bottom: 8}}
      onPress={() => setMode(value)}
      style={[styles.tab, mode === value && {backgroundColor: getDesignedColor('bg_1')}]}
    >
      <Text style={[styles.tabText, textColor]}>{text}</Text>
    </GeneralPressable>
  );

  return (
    <View
      ref={frame}
      collapsable={false}
      style={[
        styles.frame,
        background,
        {borderColor: getDesignedColor('border_1'), marginVertical: isVerySmallScreen ? 6 : 8},
      ]}
    >
      <View role="radiogroup" style={styles.tabs}>
        {tab('diagram', '图表', 'View Diagram')}
        {tab('source', '源代码', 'View Source')}
      </View>
      <OnPaper>
        <CapturedDiagram content={settled} />
      </OnPaper>
      <View style={styles.content}>
        {/* Stays in place under the source, so that coming back does not load the page again. */}
        <ScrollView nestedScrollEnabled style={[styles.scroller, mode === 'source' && styles.hidden]}>
          <View style={[background, {height: Math.max(height, LOWEST)}]}>
            {hasFailed ? (
              <EmptyNote text="加载失败" action={{text: '重试', onPress: () => setHasFailed(false)}} />
            ) : (
              isLive && (
                <EmbeddedPage
                  source={page}
                  label="图表"
                  settings={PAGE_SETTINGS}
                  style={[styles.page, background]}
                  onMessage={receive}
                />
              )
            )}
          </View>
        </ScrollView>
        {mode === 'source' && (
          <ScrollView nestedScrollEnabled style={styles.scroller} contentContainerStyle={styles.source}>
            <Text selectable style={[isVerySmallScreen ? styles.smallCode : styles.code, textColor]}>
              {content.trim()}
            </Text>
          </ScrollView>
        )}
      </View>
    </View>
  );
});

/** Stands where a diagram will be when the text is complete. */
export function MobileMermaidLoadingPlaceholder({isVerySmallScreen}: {isVerySmallScreen: boolean}) {
  const {getDesignedColor} = useThemeContext();
  const background = {backgroundColor: getDesignedColor('bg_3')};
  return (
    <View style={[styles.placeholder, background, isVerySmallScreen && {height: 260}]}>
      <View
        style={[
          styles.card,
          background,
          {borderColor: getDesignedColor('border_1')},
          isVerySmallScreen && {width: 180, height: 58},
        ]}
      >
        <Text style={[styles.cardText, isVerySmallScreen && {fontSize: 12}]}>图表生成中...</Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  frame: {borderWidth: 1, borderRadius: 12, overflow: 'hidden'},
  tabs: {flexDirection: 'row', gap: 4, padding: 8},
  tab: {minHeight: 28, paddingHorizontal: 12, borderRadius: 8, justifyContent: 'center'},
  tabText: {fontSize: 12, lineHeight: 16, userSelect: 'none'},
  content: {maxHeight: 650, overflow: 'hidden'},
  scroller: {maxHeight: 500},
  hidden: {display: 'none'},
  page: {flex: 1},
  source: {padding: 12},
  code: {fontFamily: MONOSPACE, fontSize: 14, lineHeight: 22},
  smallCode: {fontFamily: MONOSPACE, fontSize: 12, lineHeight: 18},
  placeholder: {
    height: 300,
    minHeight: 200,
    marginVertical: 8,
    borderRadius: 12,
    alignItems: 'center',
    justifyContent: 'center',
  },
  card: {
    width: 220,
    height: 68,
    borderWidth: 1,
    borderRadius: 12,
    alignItems: 'center',
    justifyContent: 'center',
  },
  cardText: {fontSize: 13, fontWeight: '500', color: '#6b7280'},
});
