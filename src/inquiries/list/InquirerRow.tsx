import {memo} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {rowStyles} from '@/chat/list/rowStyles';
import {inquirerTitle} from '@/state/workspace/inquiries/inquirerTitle';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {InquirerAvatar} from '@/ui/pictures/InquirerAvatar';
import {font, ms} from '@/ui/tokens';
import {FlagAndLevel, TagChips} from '../BuyerMarks';
import type {InquirerRowProps} from './inquirerRows';
import {LastLine} from './LastLine';
import {UnreadBadge} from './UnreadBadge';

/** One conversation of the phone's list. */
export const InquirerRow = memo(function InquirerRow({inquirer, isSelected, onPress}: InquirerRowProps) {
  const {Colors} = useThemeContext();
  return (
    <GeneralPressable
      testID="inquirer-row"
      aria-current={isSelected}
      onPress={() => onPress(inquirer)}
      style={[rowStyles.row, isSelected && {backgroundColor: Colors.BG_HOVER}]}
    >
      <InquirerAvatar name={inquirer.inquirer_name} fallback="I" size={ms(48)}>
        <UnreadBadge count={inquirer.unread_count} color={Colors.RED} />
      </InquirerAvatar>
      <View style={rowStyles.texts}>
        <View style={styles.nameLine}>
          <Text numberOfLines={1} style={[rowStyles.name, styles.name, {color: Colors.TEXT_1}]}>
            {inquirerTitle(inquirer)}
          </Text>
          <FlagAndLevel inquirer={inquirer} />
        </View>
        <TagChips tags={inquirer.tagList} fallbackColor="#00f" />
        <LastLine inquirer={inquirer} style={[styles.preview, {color: Colors.TEXT_2}]} />
      </View>
    </GeneralPressable>
  );
});

const styles = StyleSheet.create({
  nameLine: {flexDirection: 'row', alignItems: 'center', gap: ms(6), height: ms(22)},
  name: {flexShrink: 1},
  preview: {fontSize: font.sm, lineHeight: ms(20), textAlign: 'left'},
});
