import ChevronRight from 'lucide-react-native/icons/chevron-right';
import {ActivityIndicator, StyleSheet, Text, View} from 'react-native';
import {getLocalImageSource} from '@/core/images';
import {Picture} from '@/device/views/Picture';
import type {Conversation} from '@/state/workspace/types';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {InquirerAvatar} from '@/ui/pictures/InquirerAvatar';
import {font, ms} from '@/ui/tokens';
import {MenuSection} from '../MenuSection';
import {INQUIRER_FIELDS, inquirerValue, UNNAMED_INQUIRER, type InquirerField} from './inquirerFields';
import type {InquirerLink} from './useInquirerLink';

interface LinkedInquirerProps {
  title: string;
  name: string | undefined;
  link: InquirerLink;
  onOpen: (() => void) | undefined;
  isOpening: boolean;
}

export function LinkedInquirer({title, name, link, onOpen, isOpening}: LinkedInquirerProps) {
  const {Colors} = useThemeContext();
  return (
    <MenuSection title={title}>
      <View style={styles.row}>
        <GeneralPressable
          disabled={!onOpen}
          disabledOpecity={1}
          aria-busy={isOpening}
          onPress={onOpen}
          style={[styles.row, styles.inquirer, {backgroundColor: Colors.BG_2}]}
        >
          <InquirerAvatar name={name} size={ms(40)} />
          <Text numberOfLines={1} style={[styles.name, {color: Colors.TEXT_1}]}>
            {name || UNNAMED_INQUIRER}
          </Text>
          {isOpening && <ActivityIndicator size={ms(18)} color={Colors.ALI_1} />}
          {onOpen && !isOpening && <ChevronRight size={ms(18)} color={Colors.TEXT_3} />}
        </GeneralPressable>
        <GeneralPressable
          aria-label="取消关联"
          aria-busy={link.linkInquirerLoading}
          onPress={link.unlink}
          style={[styles.button, styles.unlink, {borderColor: Colors.BORDER_2}]}
        >
          {link.linkInquirerLoading ? (
            <ActivityIndicator size="small" color={Colors.ALI_1} />
          ) : (
            <Picture source={getLocalImageSource('icon/link_break.png')} style={styles.icon} />
          )}
        </GeneralPressable>
      </View>
    </MenuSection>
  );
}

interface DetailsProps {
  chat: Conversation;
  handleOpenInfoMenu: (field: InquirerField) => void;
}

export function InquirerDetails({chat, handleOpenInfoMenu}: DetailsProps) {
  const {Colors} = useThemeContext();
  return (
    <MenuSection title="询盘人信息" hint="点击信息发起背调">
      <View style={[styles.details, {backgroundColor: Colors.BG_2}]}>
        {INQUIRER_FIELDS.map(field => (
          <GeneralPressable
            key={field.key}
            aria-label={`${field.label} ${inquirerValue(chat, field) || '暂无信息'}, 点击查看操作`}
            accessibilityHint="打开操作菜单进行背调或复制"
            onPress={() => handleOpenInfoMenu(field)}
            style={[styles.row, styles.detail]}
          >
            <Text style={[styles.text, {color: Colors.TEXT_2}]}>{field.label}</Text>
            <Text numberOfLines={1} style={[styles.text, styles.value, {color: Colors.TEXT_1}]}>
              {inquirerValue(chat, field) || '-'}
            </Text>
          </GeneralPressable>
        ))}
      </View>
    </MenuSection>
  );
}

export function NoInquirer({title, link}: {title: string; link: InquirerLink}) {
  const {Colors} = useThemeContext();
  return (
    <MenuSection title={title} isMuted>
      <GeneralPressable
        aria-label="关联阿里TM会话"
        aria-busy={link.linkInquirerLoading}
        onPress={link.openLinkInquirerDialog}
        style={[styles.row, styles.button, {borderColor: Colors.BORDER_2}]}
      >
        {link.linkInquirerLoading ? (
          <ActivityIndicator size="small" color={Colors.ALI_1} />
        ) : (
          <>
            <Picture source={getLocalImageSource('icon/link.png')} style={styles.icon} />
            <Text style={[styles.text, {color: Colors.TEXT_1}]}>关联阿里TM会话</Text>
          </>
        )}
      </GeneralPressable>
    </MenuSection>
  );
}

const styles = StyleSheet.create({
  row: {flexDirection: 'row', alignItems: 'center', gap: ms(12)},
  inquirer: {flex: 1, padding: ms(12), borderRadius: 12},
  name: {flex: 1, fontSize: font.base, lineHeight: ms(22), fontWeight: '500'},
  button: {alignItems: 'center', justifyContent: 'center', minHeight: 48, borderWidth: 1, borderRadius: 12},
  unlink: {width: 48},
  icon: {width: ms(20), height: ms(20)},
  details: {borderRadius: 12, overflow: 'hidden'},
  detail: {minHeight: 48, paddingHorizontal: ms(16)},
  text: {fontSize: font.sm, lineHeight: ms(20)},
  value: {flex: 1, textAlign: 'right'},
});
