import {StyleSheet, Text, View} from 'react-native';
import {copyTextCrossPlatform} from '@/core/clipboard';
import {useToast} from '@/core/toast';
import {offerToCopy} from '@/device/input/clipboard';
import {EVEN_LINES} from '@/device/views/evenLines';
import {holdsCompanies, holdsReports} from '@/sharing/firstWords';
import {OutgoingMessages} from '@/sharing/OutgoingMessages';
import type {ChatMessage} from '@/state/chat/types';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralModal} from '@/ui/layers/GeneralModal';
import {StatusLine} from '@/ui/states/StatusLine';
import {useIsCompact} from '@/ui/useIsCompact';

interface ShareLinkDialogProps {
  /** Undefined while the dialog is closed, empty until the link is made. */
  link: string | undefined;
  /** What it leads to. */
  messages: readonly ChatMessage[];
  onClose: () => void;
}

/** Hands out the address of a share. */
export function ShareLinkDialog({link, messages, onClose}: ShareLinkDialogProps) {
  const {Colors} = useThemeContext();
  const isCompact = useIsCompact();
  const {showError, showSuccess} = useToast();

  const copyLink = async () => {
    if (!link) return;
    try {
      if (await copyTextCrossPlatform(link)) {
        showSuccess('分享链接已复制到剪贴板');
        onClose();
      } else if (!offerToCopy('浏览器可能阻止了自动复制，请手动复制以下内容:', link)) {
        throw new Error('No clipboard took the text');
      }
    } catch (error) {
      console.error('复制分享链接失败:', error);
      showError('复制失败，请稍后重试');
    }
  };

  return (
    <GeneralModal
      visible={link !== undefined}
      onClose={onClose}
      title={link === '' ? '正在生成分享链接' : '分享链接已生成'}
      singleButton
      confirmText="复制链接"
      confirmDisabled={!link}
      onConfirm={copyLink}
      fromBottom={isCompact}
      // The answers in it would else make it as wide as the window.
      width={480}
      formContent={
        <View style={styles.content}>
          <OutgoingMessages messages={messages} />
          {messages.some(holdsReports) && (
            <Text style={[styles.hint, {color: Colors.TEXT_1}]}>
              其中的报告，对方可以打开阅读全文，已删除的除外。
            </Text>
          )}
          {messages.some(holdsCompanies) && (
            <Text style={[styles.hint, {color: Colors.TEXT_1}]}>
              其中的客户列表和公司卡片，对方只能看到名称，无法打开。
            </Text>
          )}
          {messages.some(({status}) => status) && (
            <Text style={[styles.hint, {color: Colors.TEXT_1}]}>
              回答的思考过程先收起，对方可以展开查看。
            </Text>
          )}
          {link ? (
            <>
              <Text {...EVEN_LINES} style={[styles.hint, {color: Colors.TEXT_2}]}>
                链接已创建成功，点击下方按钮即可复制并发送给其他人。
              </Text>
              <View style={[styles.box, {borderColor: Colors.BORDER_2, backgroundColor: Colors.BG_2}]}>
                <Text selectable numberOfLines={3} style={[styles.link, {color: Colors.TEXT_1}]}>
                  {link}
                </Text>
              </View>
            </>
          ) : (
            <StatusLine isBusy isStacked text="正在加载..." style={styles.waiting} />
          )}
        </View>
      }
    />
  );
}

const styles = StyleSheet.create({
  content: {gap: 12},
  hint: {fontSize: 14, lineHeight: 20},
  box: {padding: 12, borderWidth: 1, borderRadius: 8},
  link: {fontSize: 14, lineHeight: 20},
  // As high as what follows, so that the sheet does not grow when the link comes.
  waiting: {minHeight: 98},
});
