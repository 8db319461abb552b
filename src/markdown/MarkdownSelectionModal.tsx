import {useEffect, useMemo, useRef, useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {escapeHtml} from '@/core/escapeHtml';
import {EmbeddedPage, type EmbeddedPageHandle, type EmbeddedPageSettings} from '@/device/views/EmbeddedPage';
import {PAGE_LOOK} from '@/ui/pageLook';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {Backdrop} from '@/ui/layers/Backdrop';
import {ModalLayer} from '@/ui/layers/ModalLayer';
import {SheetHandle} from '@/ui/layers/SheetHandle';
import {palette} from '@/ui/tokens';
import {useInsets} from '@/ui/useInsets';
import {cutMarkdown} from './cutMarkdown';
import {markdownToPlainText} from './plainText';

export interface MarkdownSelectionModalProps {
  visible: boolean;
  onClose: () => void;
  /** Markdown. */
  content?: string;
}

const GREY = palette.bg_2;

const PAGE_SETTINGS: EmbeddedPageSettings = {
  originWhitelist: ['*'],
  nestedScrollEnabled: true,
  showsVerticalScrollIndicator: true,
  overScrollMode: 'content',
  androidLayerType: 'hardware',
};

const pageOf = (text: string) => `<!doctype html>
<html lang="zh">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1, maximum-scale=3, user-scalable=yes">
<style>${PAGE_LOOK}
html, body, pre { margin: 0; background: ${GREY}; }
body { overflow-y: auto; }
pre {
  padding: 12px 12px 10px; white-space: pre-wrap; overflow-wrap: anywhere;
  font-family: inherit; font-size: 14px; line-height: 1.6; color: #111827;
}
</style>
</head>
<body><pre>${escapeHtml(text)}</pre></body>
</html>`;

/** In characters: a long report is read and laid out part by part, while its beginning can be used. */
const PART = 20_000;

const addScript = (text: string) => `(() => {
  const part = document.createElement('pre');
  part.textContent = ${JSON.stringify(text)};
  document.body.append(part);
})(); true;`;

/** Shows a text once more without its marks, so that the user can select and copy any part of it. */
export function MarkdownSelectionModal({visible, onClose, content = ''}: MarkdownSelectionModalProps) {
  return (
    <ModalLayer visible={visible} animationType="slide" label="文字选择" onRequestClose={onClose}>
      <Sheet content={content} onClose={onClose} />
    </ModalLayer>
  );
}

function Sheet({content, onClose}: {content: string; onClose: () => void}) {
  const {Colors} = useThemeContext();
  const {bottom} = useInsets();
  const page = useRef<EmbeddedPageHandle>(null);
  const [isLoaded, setIsLoaded] = useState(false);
  const parts = useMemo(() => cutMarkdown(content, PART), [content]);
  const source = useMemo(() => ({html: pageOf(markdownToPlainText(parts[0] ?? ''))}), [parts]);

  useEffect(() => {
    if (!isLoaded) return;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const add = (place: number) => {
      if (place >= parts.length) return;
      page.current?.runScript(addScript(markdownToPlainText(parts[place]!)));
      timer = setTimeout(add, 0, place + 1);
    };
    add(1);
    return () => clearTimeout(timer);
  }, [isLoaded, parts]);

  return (
    <View style={styles.layer}>
      <Backdrop color="rgba(0, 0, 0, 0.25)" onPress={onClose} />
      <View style={[styles.sheet, {paddingBottom: bottom}]}>
        <SheetHandle color={Colors.TEXT_3} style={[styles.handle, {borderColor: Colors.BORDER_1}]} />
        <EmbeddedPage
          ref={page}
          source={source}
          label="可选择的文字"
          settings={PAGE_SETTINGS}
          style={styles.page}
          onLoadStart={() => setIsLoaded(false)}
          onLoadEnd={() => setIsLoaded(true)}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  layer: {flex: 1, justifyContent: 'flex-end'},
  sheet: {
    height: '85%',
    borderTopLeftRadius: 20,
    borderTopRightRadius: 20,
    overflow: 'hidden',
    backgroundColor: GREY,
  },
  handle: {paddingBottom: 12, borderBottomWidth: 1},
  page: {flex: 1, backgroundColor: GREY},
});
