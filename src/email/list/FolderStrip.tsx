import Menu from 'lucide-react-native/icons/menu';
import {ScrollView, StyleSheet, Text, View} from 'react-native';
import {decodeImapUtf7} from '@/core/text';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {useChosenInView} from '@/ui/layout/useChosenInView';
import {useFolderChoice} from './useFolderChoice';

export function FolderStrip({onMenuPress}: {onMenuPress: () => void}) {
  const {Colors} = useThemeContext();
  const {folders, chosenName, choose} = useFolderChoice();
  // It may have been chosen in the drawer.
  const {scroller, onStripLayout, noteEntry} = useChosenInView(chosenName);

  if (folders.length === 0) return <View style={styles.room} />;
  return (
    <View style={[styles.strip, {borderColor: Colors.BORDER_1}]}>
      <ScrollView
        ref={scroller}
        horizontal
        showsHorizontalScrollIndicator={false}
        onLayout={onStripLayout}
        contentContainerStyle={styles.folders}
      >
        {folders.map(folder => {
          const isActive = folder.name === chosenName;
          return (
            <GeneralPressable
              key={folder.name}
              aria-current={isActive || undefined}
              hoverType="opacity"
              onLayout={({nativeEvent}) => noteEntry(folder.name, nativeEvent.layout)}
              onPress={() => choose(folder)}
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
      <GeneralPressable aria-label="全部文件夹" onPress={onMenuPress} style={styles.menu}>
        <Menu size={20} color={Colors.TEXT_1} />
      </GeneralPressable>
    </View>
  );
}

const styles = StyleSheet.create({
  room: {height: 44},
  strip: {flexDirection: 'row', height: 44, paddingRight: 10, borderBottomWidth: StyleSheet.hairlineWidth},
  folders: {paddingHorizontal: 6},
  folder: {justifyContent: 'center', paddingHorizontal: 10},
  name: {fontSize: 15},
  menu: {width: 44, alignItems: 'center', justifyContent: 'center', borderRadius: 22},
});
