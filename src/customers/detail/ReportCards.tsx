import {Image} from 'expo-image';
import {StyleSheet, Text, View} from 'react-native';
import {getLocalImageSource} from '@/core/images';
import {getCompanyChatFileDisplayName} from '@/state/chat/companyChatLinks';
import type {CompanyChatLink} from '@/state/customers/types';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {ms} from '@/ui/tokens';

export type CompanyReportFile = NonNullable<CompanyChatLink['files']>[number];

interface ReportCardsProps {
  files: CompanyReportFile[];
  /** Given, the cards stand upright and side by side; else each lies across the whole width. */
  uprightSize?: {width: number; height?: number};
  onOpen: (file: CompanyReportFile) => void;
}

/** The reports that a chat wrote about a company. */
export function ReportCards({files, uprightSize, onOpen}: ReportCardsProps) {
  const {Colors} = useThemeContext();
  const colors = {backgroundColor: Colors.BG_1, borderColor: Colors.BORDER_1};
  const card = [uprightSize ? styles.upright : styles.across, uprightSize, colors];
  return (
    <View style={[styles.cards, uprightSize && styles.sideBySide]}>
      {files.map(file => (
        <GeneralPressable key={file.id} onPress={() => onOpen(file)} style={card}>
          <Image
            accessibilityLabel=""
            source={getLocalImageSource('customer/doc_type_3x.png')}
            style={styles.document}
          />
          <Text
            numberOfLines={3}
            style={[styles.name, uprightSize && styles.centred, {color: Colors.TEXT_1}]}
          >
            {getCompanyChatFileDisplayName(file)}
          </Text>
        </GeneralPressable>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  cards: {gap: 8},
  sideBySide: {flexDirection: 'row', flexWrap: 'wrap'},
  across: {flexDirection: 'row', alignItems: 'center', gap: ms(10), padding: 12, borderRadius: 12},
  upright: {
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    padding: 12,
    borderWidth: 1,
    borderRadius: 12,
  },
  document: {width: 24, height: 24},
  name: {flexShrink: 1, maxWidth: '100%', fontSize: ms(11), lineHeight: ms(16)},
  centred: {textAlign: 'center'},
});
