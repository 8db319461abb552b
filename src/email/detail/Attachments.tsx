import {ActivityIndicator, StyleSheet, Text, View} from 'react-native';
import {downloadEmailAttachmentNew, type EmailAttachment} from '@/api/email';
import {passToast} from '@/core/toast';
import {isTouchScreen} from '@/device/input/touchScreen';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {GeneralHorizontalScrollView} from '@/ui/layout/HorizontalScroller';
import {saveFileFromArrayBuffer} from '@/ui/saveFileCrossPlatform';
import {palette} from '@/ui/tokens';
import {useOneAtATime} from '@/ui/useOneAtATime';
import {MAIL_GREY} from '../mailColors';
import {extensionOf, getFileIconAndColor, sizeLabel} from './attachmentLook';

export function Attachments({mailId, attachments}: {mailId: number; attachments: EmailAttachment[]}) {
  const {Colors} = useThemeContext();
  return (
    <View style={[styles.section, {borderColor: Colors.BORDER_1}]}>
      <Text
        role="heading"
        style={[styles.heading, {color: Colors.TEXT_1}]}
      >{`附件 (${attachments.length})`}</Text>
      <GeneralHorizontalScrollView
        stickyButtons={false}
        showsHorizontalScrollIndicator={false}
        hideScrollButtons={isTouchScreen()}
        contentContainerStyle={styles.cards}
      >
        {attachments.map((attachment, position) => (
          <AttachmentCard
            key={position}
            attachment={attachment}
            onDownload={() => handleDownloadAttachment(mailId, position, attachment.filename)}
          />
        ))}
      </GeneralHorizontalScrollView>
    </View>
  );
}

async function handleDownloadAttachment(
  mailId: number,
  position: number,
  listedName?: string,
): Promise<void> {
  try {
    const {
      status = 0,
      data,
      contentType,
      ...file
    } = await downloadEmailAttachmentNew(mailId, position, {disposition: 'attachment'});
    if (status < 200 || status > 299) throw new Error(`HTTP ${status}`);
    const filename = file.filename || listedName || `attachment_${position}`;
    const isSaved = await saveFileFromArrayBuffer({filename, mimeType: contentType, arrayBuffer: data});
    if (isSaved) passToast({type: 'success', text1: '下载成功', text2: filename});
  } catch (error) {
    console.error('Failed to download attachment:', error);
    passToast({type: 'error', text1: '下载失败', text2: '无法下载附件，请稍后重试'});
  }
}

function AttachmentCard({
  attachment,
  onDownload,
}: {
  attachment: EmailAttachment;
  onDownload: () => Promise<void>;
}) {
  const {Colors} = useThemeContext();
  const [isDownloading, runAlone] = useOneAtATime();
  const {filename, content_type, size} = attachment;
  const {Icon, color} = getFileIconAndColor(content_type, filename);
  const extension = extensionOf(filename);

  return (
    <GeneralPressable
      aria-busy={isDownloading}
      disabled={isDownloading}
      disabledOpecity={1}
      onPress={() => runAlone(onDownload)}
      style={[styles.card, {borderColor: Colors.BORDER_1, backgroundColor: Colors.BG_2}]}
    >
      <View style={[styles.tile, {backgroundColor: `${color}20`}]}>
        {isDownloading ? <ActivityIndicator size="small" color={color} /> : <Icon size={24} color={color} />}
      </View>
      <View style={styles.facts}>
        <Text numberOfLines={2} style={[styles.name, {color: Colors.TEXT_1}]}>
          {filename || '未命名附件'}
        </Text>
        <View style={styles.line}>
          {!!extension && (
            <Text numberOfLines={1} style={styles.badge}>
              {extension}
            </Text>
          )}
          <Text style={[styles.size, {color: Colors.TEXT_2}]}>{sizeLabel(size)}</Text>
        </View>
      </View>
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  section: {gap: 8, paddingVertical: 12, borderTopWidth: StyleSheet.hairlineWidth},
  heading: {paddingHorizontal: 16, fontSize: 14, lineHeight: 20, fontWeight: '600'},
  cards: {gap: 10, paddingHorizontal: 16},
  card: {width: 160, gap: 8, padding: 10, borderRadius: 12, borderWidth: 1},
  tile: {width: 48, height: 48, borderRadius: 10, alignItems: 'center', justifyContent: 'center'},
  facts: {flexGrow: 1, justifyContent: 'space-between', gap: 4},
  name: {fontSize: 13, lineHeight: 18, fontWeight: '500'},
  line: {flexDirection: 'row', alignItems: 'center', gap: 6},
  badge: {
    flexShrink: 1,
    paddingHorizontal: 5,
    borderRadius: 4,
    overflow: 'hidden',
    fontSize: 10,
    lineHeight: 16,
    fontWeight: '600',
    color: palette.white,
    backgroundColor: MAIL_GREY,
  },
  size: {fontSize: 11, lineHeight: 16},
});
