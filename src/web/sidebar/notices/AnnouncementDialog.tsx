import X from 'lucide-react-native/icons/x';
import {Image, ScrollView, StyleSheet, Text, View} from 'react-native';
import type {Announcement} from '@/api/notifications';
import {getEnvVar} from '@/core/env';
import {getLocalImageSource} from '@/core/images';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {IconButton} from '@/ui/controls/IconButton';
import {BareDialog} from '@/ui/layers/BareDialog';
import {openAndTell} from '@/ui/openAndTell';
import {palette} from '@/ui/tokens';

/** The one announcement whose text is set by the app, for the sake of its colours and its link. */
const POINTS_TITLE = '积分体系全新升级';

interface AnnouncementDialogProps {
  /** Undefined while the dialog is closed. */
  announcement: Announcement | undefined;
  onClose: () => void;
}

export function AnnouncementDialog({announcement, onClose}: AnnouncementDialogProps) {
  return (
    <BareDialog
      label={announcement?.title || '公告'}
      visible={announcement !== undefined}
      onClose={onClose}
      width={480}
      maxHeight="100%"
    >
      {announcement && <Card announcement={announcement} onClose={onClose} />}
    </BareDialog>
  );
}

function Card({announcement, onClose}: {announcement: Announcement; onClose: () => void}) {
  const {Colors} = useThemeContext();
  const {title, content, image_url: picture} = announcement;
  return (
    <View style={styles.card}>
      <ScrollView>
        <Image
          source={picture ? {uri: picture} : getLocalImageSource('navigation/notification_2_3x.png')}
          style={[styles.band, {backgroundColor: Colors.BG_3}]}
        />
        <View style={styles.texts}>
          <Text role="heading" style={[styles.title, {color: Colors.TEXT_1}]}>
            {title}
          </Text>
          <Text style={[styles.body, {color: Colors.TEXT_2}]}>
            {title.includes(POINTS_TITLE) ? <PointsAnnouncement /> : content}
          </Text>
        </View>
      </ScrollView>
      <IconButton
        size={28}
        aria-label="关闭"
        onPress={onClose}
        style={[styles.close, {backgroundColor: Colors.BG_MODAL}]}
      >
        <X size={16} color={palette.white} />
      </IconButton>
    </View>
  );
}

function PointsAnnouncement() {
  const {Colors} = useThemeContext();
  const brand = {color: Colors.BRAND_1};
  const important = [styles.important, {color: Colors.TEXT_1}];
  return (
    <>
      {'亲爱的用户，即日起Tessaly积分体系全新调整。 \n'}
      1. 积分正式更名为<Text style={brand}>小鱼干</Text>。{'\n'}
      2. <Text style={important}>找客户、公司基础背调、日常对话、写开发信</Text>
      <Text style={[styles.premium, {color: Colors.PINK}]}>全部免费，不扣小鱼干！</Text>仅
      <Text style={important}>关键联系人、海关数据查询</Text>会消耗小鱼干，每次都会先与您确认。{'\n'}
      完整积分扣除细则，点击链接查看详情：
      <Text
        role="link"
        onPress={() => void openAndTell(getEnvVar('PRICING_URL', ''))}
        style={[brand, styles.link]}
      >
        查看完整积分细则
      </Text>
      {'\n感谢您一直以来的支持！\n'}
      新用户将获得7天体验会员，享受高级会员权益。
    </>
  );
}

const styles = StyleSheet.create({
  card: {flexShrink: 1},
  band: {width: '100%', height: 226},
  close: {position: 'absolute', top: 16, right: 16},
  texts: {gap: 12, padding: 24},
  title: {fontSize: 20, lineHeight: 28, fontWeight: '700'},
  body: {fontSize: 14, lineHeight: 24},
  important: {fontWeight: '700'},
  premium: {fontSize: 24, lineHeight: 36, fontWeight: '700'},
  link: {textDecorationLine: 'underline'},
});
