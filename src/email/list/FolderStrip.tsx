import Menu from 'lucide-react-native/icons/menu';
import {useEffect, useRef} from 'react';
import {
  ScrollView,
  StyleSheet,
  Text,
  View,
  type LayoutRectangle,
  type ScrollViewInstance,
} from 'react-native';
import type {EmailFolder} from '@/api/email';
import {decodeImapUtf7} from '@/core/text';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';

interface FolderStripProps {
  folders: EmailFolder[];
  activeName?: string;
  onChoose: (folder: EmailFolder) => void;
  onMenuPress: () => void;
}

export function FolderStrip({folders, activeName, onChoose, onMenuPress}: FolderStripProps) {
  const {Colors} = useThemeContext();
  const scroller = useRef<ScrollViewInstance>(null);
  const width = useRef(0);
  const boxes = useRef(new Map<string, LayoutRectangle>());

  // It may have been chosen in the drawer, while it stands far outside the strip.
  const bringIntoView = (name: string | undefined) => {
    const box = boxes.current.get(name ?? '');
    if (box) scroller.current?.scrollTo({x: Math.max(0, box.x + (box.width - width.current) / 2)});
  };
  useEffect(() => bringIntoView(activeName), [activeName]);

  return (
    <View style={[styles.strip, {borderColor: Colors.BORDER_1}]}>
      <ScrollView
        ref={scroller}
        horizontal
        showsHorizontalScrollIndicator={false}
        onLayout={({nativeEvent}) => {
          width.current = nativeEvent.layout.width;
        }}
        contentContainerStyle={styles.folders}
      >
        {folders.map(folder => {
          const isActive = folder.name === activeName;
          return (
            <GeneralPressable
              key={folder.name}
              aria-current={isActive || undefined}
              hoverType="opacity"
              onLayout={({nativeEvent}) => {
                boxes.current.set(folder.name, nativeEvent.layout);
                if (isActive) bringIntoView(folder.name);
              }}
              onPress={() => onChoose(folder)}
              style={styles.folder}
            >
              <Text
                style={[
                  styles.name,
                  isActive ? {color: Colors.TEXT_1, fontWeight: '700'} : {color: Colors.TEXT_2},
                ]}
              >
                {decodeImapUtf7(folder.name)}
              </Text>
            </GeneralPressable>
          );
        })}
      </ScrollView>
      <GeneralPressable
        aria-label="全部文件夹"
        disabled={folders.length === 0}
        onPress={onMenuPress}
        style={styles.menu}
      >
        <Menu size={20} color={Colors.TEXT_1} />
      </GeneralPressable>
    </View>
  );
}

const styles = StyleSheet.create({
  strip: {flexDirection: 'row', height: 44, paddingRight: 10, borderBottomWidth: StyleSheet.hairlineWidth},
  folders: {paddingHorizontal: 6},
  folder: {justifyContent: 'center', paddingHorizontal: 10},
  name: {fontSize: 15},
  menu: {width: 44, alignItems: 'center', justifyContent: 'center', borderRadius: 22},
});
