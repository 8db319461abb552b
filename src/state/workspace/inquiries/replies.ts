import {createLane, type Lane} from '@/onetalk/calls/lane';
import {isSignedOut, isUncertain} from '@/onetalk/calls/OneTalkError';
import type {ReplyWatch} from '@/onetalk/calls/sendReply';
import {triggerOneTalkShowWebViewEvent} from '@/onetalk/eventHub';
import {showToast} from '@/core/toast';
import {inOneTab} from '@/device/browsing/otherTabs';
import {readFileAsBase64} from '@/device/media/fileContent';
import type {PageApi} from '@/onetalk/pageApi';
import {getOneTalkAPI} from '@/onetalk/registry';
import {isInView} from '@/onetalk/sync/unseen';
import {pickImage, type PickedImage} from '@/ui/pictures/imagePicker';
import type {StoreAccess} from '../storeAccess';
import {inquirerTitle} from './inquirerTitle';
import {keepReplies, repliesTo, statusOf, type Buyer, type Reply} from './keptReplies';
import type {MessageLoads} from './messageLoads';
import {canBeSent, copyOf} from './messageRows';
import {unchangedSince, type InquiryProgress} from './progress';
import type {ReplyMembers, SelectedInquirer} from './types';

export const emptyReplyText = () => ({
  aliTmInputMessage: '',
  aliTmInputInquirerId: undefined,
  aliTmInputSource: '',
});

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

/** Whoever is elsewhere has to hear whom it is about. */
function tellOf(inquirer: SelectedInquirer, trouble: string): void {
  const isShown = isInView(inquirer.ali_inquirer_id);
  showToast(isShown ? trouble : `${inquirerTitle(inquirer)}：${trouble}`, 'error');
}

const replyOf = (buyer: Buyer, at: number) => repliesTo(buyer).find(reply => reply.at === at);

/** A reply shows at once as a copy. Its call names the buyer, so the page sends it to that buyer or to nobody. */
export function createReplyMembers(
  {get, set}: StoreAccess,
  progress: InquiryProgress,
  {findReplies, withKnownIds}: MessageLoads,
): ReplyMembers {
  let lastAt = 0;
  /**
   * By buyer: his replies go out in the order in which they were written. By buyer and kind: the next one goes out once
   * this one is judged. A picture can take a minute to upload, and keeps no text waiting for that.
   */
  const lanes = new Map<string, Lane>();

  function laneOf(place: string): Lane {
    const lane = lanes.get(place) ?? createLane();
    lanes.set(place, lane);
    return lane;
  }

  function addressee(): SelectedInquirer | null {
    const inquirer = get().selectedAliInquirer;
    if (!inquirer) showToast('请先选择询盘人', 'error');
    return inquirer;
  }

  /** Other tabs leave it alone from now on, as long as this one lives. Those that are sent last stand last. */
  function begin(buyer: Buyer, reply: Reply) {
    if (!progress.sender) {
      progress.sender = `replies ${Date.now()} ${Math.random()}`;
      void inOneTab(progress.sender, () => new Promise(() => undefined));
    }
    const others = repliesTo(buyer).filter(({at}) => at !== reply.at);
    keepReplies(buyer, [...others, {...reply, sender: progress.sender}]);
  }

  function change(buyer: Buyer, at: number, changes: Partial<Reply>) {
    const replies = repliesTo(buyer).map(reply => (reply.at === at ? {...reply, ...changes} : reply));
    keepReplies(buyer, replies);
  }

  /** Of the shown buyer. */
  function findCopy(tempId: string) {
    const buyer = get().selectedAliInquirer;
    const copy = get().aliMessages.find(({_tempId}) => _tempId === tempId);
    return buyer && copy && {buyer, copy, at: Number(copy.timestamp)};
  }

  async function sendTo(
    page: PageApi,
    buyer: SelectedInquirer,
    {at, text, before: earlier}: Reply,
    onLeaving: () => void,
  ) {
    const isSameSeller = unchangedSince(progress, 'seller');
    const {ali_inquirer_id, owner_ali_id} = buyer;
    const watch: ReplyWatch = {
      // An earlier try may have gone out, whatever becomes of this one.
      onSending(ids) {
        change(buyer, at, {
          before: ids ? withKnownIds(ids, ali_inquirer_id) : earlier,
          sentAt: Date.now(),
        });
        if (ids) onLeaving();
      },
      isThere(detail) {
        if (detail && isSameSeller()) findReplies(detail);
        return replyOf(buyer, at)?.own !== undefined;
      },
    };
    const address = {ali_inquirer_id, owner_ali_id, watch};
    const imageFile = progress.pictures.get(at);
    if (imageFile === undefined) await page.sendMessage({message: text, ...address});
    else await page.uploadImageFromComputer({imageFile, ...address});
  }

  async function send(buyer: SelectedInquirer, at: number, kind: keyof typeof LOG_LINES) {
    const cid = buyer.ali_inquirer_id;
    const ofItsKind = laneOf(`${cid} ${replyOf(buyer, at)?.isPicture ? 'pictures' : 'texts'}`);
    // Gone with its seller.
    const isSameSeller = unchangedSince(progress, 'seller');
    try {
      const {judgement} = await laneOf(cid)(async () => {
        let leave!: () => void;
        const hasLeft = new Promise<void>(resolve => (leave = resolve));
        const judgement = ofItsKind(async () => {
          const page = getOneTalkAPI();
          if (!page) throw new Error('OneTalk API not available');
          const reply = replyOf(buyer, at);
          if (reply && isSameSeller()) await sendTo(page, buyer, reply, leave);
        });
        await Promise.race([hasLeft, judgement.catch(() => undefined)]);
        return {judgement};
      });
      await judgement;
      console.log(`[NavigationContext] ${LOG_LINES[kind].sent}`);
    } catch (failure) {
      console.error(`[NavigationContext] ${LOG_LINES[kind].failed}`, failure);
      const reply = replyOf(buyer, at);
      // The page may have shown it and gone away before it answered.
      if (!reply || reply.own || !isSameSeller()) return;
      if (isUncertain(failure)) return tellOf(buyer, '暂时无法确认消息是否送达');
      if (isSignedOut(failure)) {
        showToast('国际站登录已失效，请重新登录后再发送', 'error');
        triggerOneTalkShowWebViewEvent();
      } else tellOf(buyer, '发送失败，请稍后重试');
      throw failure;
    } finally {
      change(buyer, at, {sender: undefined});
    }
  }

  return {
    ...emptyReplyText(),
    setAliTmInputMessage: (aliTmInputMessage, aliTmInputInquirerId, aliTmInputSource = '') =>
      set({aliTmInputMessage, aliTmInputInquirerId, aliTmInputSource}),

    addAliPendingMessage(text, inquirerId, {content_type, url_list} = {}) {
      // Two of one millisecond still differ.
      lastAt = Math.max(Date.now(), lastAt + 1);
      const reply: Reply = {text, at: lastAt, ...(content_type === 'image' && {isPicture: true})};
      const [picture] = url_list ?? [];
      const {selectedAliInquirer: buyer} = get();
      if (buyer) {
        if (picture) progress.pictures.set(reply.at, picture);
        begin(buyer, reply);
      }
      const copy = copyOf(reply, inquirerId, 'sending', picture);
      console.log('addAliPendingMessage pendingMessage', copy._tempId);
      return copy;
    },
    updateAliPendingMessageStatus(tempId, status) {
      const found = findCopy(tempId);
      if (!found) return;
      const own = status === 'success' ? {id: '', since: Date.now()} : undefined;
      change(found.buyer, found.at, {own, sender: undefined});
    },
    removeAliPendingMessage(tempId) {
      const found = findCopy(tempId);
      if (!found) return;
      const {buyer, at} = found;
      progress.pictures.delete(at);
      keepReplies(
        buyer,
        repliesTo(buyer).filter(reply => reply.at !== at),
      );
    },

    async sendAliMessage(text) {
      const message = text.trim();
      const inquirer = message && addressee();
      if (!inquirer) return;
      const {id} = get().addAliPendingMessage(message, Number(inquirer.backend_inquirer_id));
      await send(inquirer, -id, 'text');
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
        tellOf(inquirer, '发送失败，请稍后重试');
        return;
      }

      const {id} = get().addAliPendingMessage('', Number(inquirer.backend_inquirer_id), {
        content_type: 'image',
        url_list: [imageFile],
      });
      await send(inquirer, -id, 'image');
    },

    async retryAliPendingMessage(tempId) {
      const found = findCopy(tempId);
      if (!found) return console.error('[NavigationContext] retryAliPendingMessage: message not found');
      const {buyer, copy, at} = found;
      const reply = replyOf(buyer, at);
      // Neither a second tap nor another tab must send it twice.
      if (!reply || !['error', 'uncertain'].includes(statusOf(reply) ?? '') || !canBeSent(copy)) return;
      begin(buyer, reply);
      await send(buyer, at, 'retry').catch(() => undefined);
    },
  };
}
