import {createLane, type Lane} from '@/onetalk/calls/lane';
import {isSignedOut, isUncertain} from '@/onetalk/calls/OneTalkError';
import type {ReplyWatch} from '@/onetalk/calls/sendReply';
import {triggerOneTalkShowWebViewEvent} from '@/onetalk/eventHub';
import {showToast} from '@/core/toast';
import {readFileAsBase64} from '@/device/media/fileContent';
import type {PageApi} from '@/onetalk/pageApi';
import {getOneTalkAPI} from '@/onetalk/registry';
import {pickImage, type PickedImage} from '@/ui/pictures/imagePicker';
import type {StoreAccess} from '../storeAccess';
import {findListed} from './findListed';
import {findInRow, findReplies, withStatus} from './findReplies';
import {dropKeptReply, keepReply} from './keptReplies';
import type {MessageLoads} from './messageLoads';
import {canBeSent} from './messageRows';
import type {InquiryProgress, UnsentReply} from './progress';
import type {PendingInquiryMessage, ReplyMembers, SelectedInquirer} from './types';

export const emptyReplyText = () => ({aliTmInputMessage: '', aliTmInputInquirerId: undefined});

const LOG_LINES = {
  text: {sent: 'Message sent successfully', failed: 'Failed to send message:'},
  image: {sent: 'Image sent successfully', failed: 'Failed to upload image:'},
  retry: {sent: 'Message retried successfully', failed: 'Failed to retry message:'},
};

/** One data address serves both the bubble and the page. */
async function readPickedImage({uri, type}: PickedImage): Promise<string> {
  // A phone's picker may name the bare kind; a browser's lets any file through.
  const mediaType = type?.includes('/') ? type : 'image/jpeg';
  if (!mediaType.startsWith('image/')) throw new Error(`Not a picture: ${mediaType}`);
  return `data:${mediaType};base64,${await readFileAsBase64(uri)}`;
}

/** A reply shows at once as a copy. Its call names the buyer, so the page sends it to that buyer or to nobody. */
export function createReplyMembers(
  {get, set}: StoreAccess,
  progress: InquiryProgress,
  {showReplies, withKnownRest}: MessageLoads,
): ReplyMembers {
  let lastCopyId = 0;
  /** By buyer. His replies go out in the order in which they were written, and the next one once this one is judged. */
  const lanes = new Map<string, Lane>();

  function addressee(): SelectedInquirer | null {
    const inquirer = get().selectedAliInquirer;
    if (!inquirer) showToast('请先选择询盘人', 'error');
    return inquirer;
  }

  /** Its buyer need not be the one who is shown. */
  function markCopy(tempId: string, status: PendingInquiryMessage['_status']) {
    const reply = progress.unsentReplies.get(tempId);
    if (!reply) return;
    reply.copy = withStatus(reply.copy, status);
    if (status) {
      reply.own = undefined;
      keepReply(reply);
      // Without one it stays until the page shows what has become of it.
    } else dropKeptReply(reply);
    showReplies();
  }

  async function sendTo(page: PageApi, reply: UnsentReply) {
    // An earlier try may have gone out, whatever becomes of this one.
    const {copy, to, before: earlier} = reply;
    const {ali_inquirer_id, owner_ali_id} = to;
    const watch: ReplyWatch = {
      onSending(before) {
        reply.before = before ? withKnownRest(before, ali_inquirer_id) : earlier;
        // They stand in the order in which they were sent.
        if (progress.unsentReplies.delete(copy._tempId)) progress.unsentReplies.set(copy._tempId, reply);
        reply.own = undefined;
        keepReply(reply);
      },
      isThere(detail) {
        if (detail) findReplies(detail, progress);
        else findInRow(reply, findListed(get().aliInquirers, ali_inquirer_id));
        return reply.own !== undefined;
      },
    };
    const address = {ali_inquirer_id, owner_ali_id, watch};
    const [imageFile] = copy.url_list ?? [];
    if (imageFile === undefined) await page.sendMessage({message: copy.content, ...address});
    else await page.uploadImageFromComputer({imageFile, ...address});
  }

  async function sendCopy(tempId: string, kind: keyof typeof LOG_LINES) {
    const reply = progress.unsentReplies.get(tempId);
    const cid = reply?.to.ali_inquirer_id ?? '';
    const inOrder = lanes.get(cid) ?? createLane();
    lanes.set(cid, inOrder);
    try {
      await inOrder(async () => {
        const page = getOneTalkAPI();
        if (!page) throw new Error('OneTalk API not available');
        if (reply && progress.unsentReplies.has(tempId)) await sendTo(page, reply);
      });
      markCopy(tempId, undefined);
      console.log(`[NavigationContext] ${LOG_LINES[kind].sent}`);
    } catch (failure) {
      console.error(`[NavigationContext] ${LOG_LINES[kind].failed}`, failure);
      // Its seller has gone, or the page has shown it and gone away before it answered.
      if (!progress.unsentReplies.has(tempId) || reply?.own) return;
      if (isUncertain(failure)) {
        markCopy(tempId, 'uncertain');
        return showToast('暂时无法确认消息是否送达', 'error');
      }
      markCopy(tempId, reply?.before ? 'uncertain' : 'error');
      if (isSignedOut(failure)) {
        showToast('国际站登录已失效，请重新登录后再发送', 'error');
        triggerOneTalkShowWebViewEvent();
      } else showToast('发送失败，请稍后重试', 'error');
      throw failure;
    }
  }

  return {
    ...emptyReplyText(),
    setAliTmInputMessage: (aliTmInputMessage, aliTmInputInquirerId) =>
      set({aliTmInputMessage, aliTmInputInquirerId}),

    addAliPendingMessage(content, inquirerId, {content_type, url_list} = {}) {
      const now = new Date();
      // Two copies of one millisecond still differ.
      lastCopyId = Math.min(-now.getTime(), lastCopyId - 1);
      const copy: PendingInquiryMessage = {
        id: lastCopyId,
        inquirer_id: inquirerId,
        type: 'SELLER',
        content,
        created_at: now.toISOString(),
        updated_at: now.toISOString(),
        // Differs from all others, as the id does: the device finds the kept reply by it.
        timestamp: String(-lastCopyId),
        _status: 'sending',
        _tempId: `temp_${now.getTime()}_${Math.random().toString(36).slice(2, 11)}`,
        ...(content_type && {content_type}),
        ...(url_list?.length && {url_list}),
      };
      console.log('addAliPendingMessage pendingMessage', copy._tempId);
      const {selectedAliInquirer: to} = get();
      if (to) {
        const reply = {copy, to};
        progress.unsentReplies.set(copy._tempId, reply);
        keepReply(reply);
        showReplies();
      }
      return copy;
    },
    updateAliPendingMessageStatus: (tempId, status) =>
      markCopy(tempId, status === 'success' ? undefined : 'error'),
    removeAliPendingMessage(tempId) {
      const reply = progress.unsentReplies.get(tempId);
      if (!reply) return;
      dropKeptReply(reply);
      if (reply.before) reply.isGivenUp = true;
      else progress.unsentReplies.delete(tempId);
      showReplies();
    },

    async sendAliMessage(text) {
      const message = text.trim();
      const inquirer = message && addressee();
      if (!inquirer) return;
      const {_tempId} = get().addAliPendingMessage(message, Number(inquirer.backend_inquirer_id));
      await sendCopy(_tempId, 'text');
    },

    async sendAliImage() {
      const inquirer = addressee();
      if (!inquirer) return;
      const picked = await pickImage();
      if (picked.canceled) return console.info('[NavigationContext] Image selection canceled');
      const [picture] = picked.assets;
      if (!picture) return console.warn('[NavigationContext] No image assets selected');
      const imageFile = await readPickedImage(picture).catch((failure: unknown) => {
        console.error('[NavigationContext] Failed to process image:', failure);
        showToast('无法读取图片', 'error');
      });
      if (!imageFile) return;
      // Choosing takes its time. Whoever is shown by now is not whom the picture was chosen for.
      if (get().selectedAliInquirer?.ali_inquirer_id !== inquirer.ali_inquirer_id) {
        showToast('发送失败，请稍后重试', 'error');
        return;
      }

      const {_tempId} = get().addAliPendingMessage('', Number(inquirer.backend_inquirer_id), {
        content_type: 'image',
        url_list: [imageFile],
      });
      await sendCopy(_tempId, 'image');
    },

    async retryAliPendingMessage(tempId) {
      const reply = progress.unsentReplies.get(tempId);
      if (!reply) return console.error('[NavigationContext] retryAliPendingMessage: message not found');
      // A second tap must not send it twice.
      if (!['error', 'uncertain'].includes(reply.copy._status ?? '') || !canBeSent(reply.copy)) return;
      markCopy(tempId, 'sending');
      await sendCopy(tempId, 'retry').catch(() => undefined);
    },
  };
}
