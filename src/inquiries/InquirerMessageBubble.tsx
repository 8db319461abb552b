import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import {createElement, memo, useState, type ComponentType} from 'react';
import {ActivityIndicator, StyleSheet, Text, View} from 'react-native';
import type {InquiryContentType} from '@/api/inquirers';
import {useOneTalkLoginState} from '@/onetalk/loginState';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {canBeSent} from '@/state/workspace/inquiries/messageRows';
import type {InquiryMessage} from '@/state/workspace/inquiries/types';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {IconButton} from '@/ui/controls/IconButton';
import {colors} from '@/ui/designTokens';
import {GeneralModal} from '@/ui/layers/GeneralModal';
import {InquirerAvatar} from '@/ui/pictures/InquirerAvatar';
import {font, ms, palette} from '@/ui/tokens';
import {
  CatalogContent,
  InquiryContent,
  OrderContent,
  ProductContent,
  RecommendContent,
} from './bubble/CardContent';
import type {ContentProps} from './bubble/contentProps';
import {isSameMessage} from './bubble/isSameMessage';
import {timeLabel} from './bubble/labels';
import {FileContent, ImageContent, VideoContent} from './bubble/MediaContent';
import {SendFailure} from './bubble/SendFailure';
import {TextContent} from './bubble/TextContent';

const AMBER = colors.semantic.warning[400];

const CONTENTS: Record<InquiryContentType, ComponentType<ContentProps>> = {
  text: TextContent,
  image: ImageContent,
  video: VideoContent,
  file: FileContent,
  inquiry: InquiryContent,
  order: OrderContent,
  product: ProductContent,
  recommend: RecommendContent,
  catalog: CatalogContent,
};

interface InquirerMessageBubbleProps {
  message: InquiryMessage;
  inquirerName: string;
}

/** One message between the seller and a buyer. */
export const InquirerMessageBubble = memo(
  function InquirerMessageBubble({message, inquirerName}: InquirerMessageBubbleProps) {
    const {getColor} = useThemeContext();
    const isSeller = message.type === 'SELLER';

    return (
      <View testID="inquiry-message" style={[styles.message, isSeller ? styles.atRight : styles.atLeft]}>
        <View style={[styles.header, isSeller && styles.mirrored]}>
          {isSeller ? (
            <Seller name={message.name} />
          ) : (
            <Buyer name={message.name} inquirerName={inquirerName} />
          )}
          <Text style={[styles.small, {color: getColor('ali_message_time')}]}>
            {timeLabel(message.timestamp)}
          </Text>
        </View>
        <View style={[styles.body, isSeller && styles.mirrored]}>
          <View style={styles.content}>
            {createElement(CONTENTS[message.content_type ?? 'text'], {message})}
          </View>
          {message._status && <SendStatus message={message} />}
        </View>
        {message._status && message._status !== 'sending' && <SendFailure message={message} />}
      </View>
    );
  },
  (before, after) =>
    before.inquirerName === after.inquirerName && isSameMessage(before.message, after.message),
);

const nameKeyOf = (name = '') => name.trim().toLowerCase();

/**
 * Before a conversation was handed over, a colleague may have written in it. While nobody is signed in to the inbox, any name
 * may be a colleague's.
 */
function Seller({name}: {name: string | undefined}) {
  const {name: ownName} = useOneTalkLoginState();
  return (
    <>
      <InquirerAvatar name={name || ownName} fallback="S" size={ms(24)} />
      {!!name && nameKeyOf(name) !== nameKeyOf(ownName) && <Name text={name} />}
    </>
  );
}

function Buyer({name, inquirerName}: {name: string | undefined; inquirerName: string}) {
  return (
    <>
      <InquirerAvatar name={name || inquirerName} fallback="I" size={ms(24)} />
      <Name text={name ?? inquirerName} />
    </>
  );
}

function Name({text}: {text: string}) {
  const {getColor} = useThemeContext();
  return (
    <Text numberOfLines={1} style={[styles.name, {color: getColor('ali_message_name')}]}>
      {text}
    </Text>
  );
}

function SendStatus({message}: ContentProps) {
  const {_status: status, _tempId: tempId} = message;
  const {getColor} = useThemeContext();
  const retry = useNavigationContext(workspace => workspace.retryAliPendingMessage);
  const [isAsked, setIsAsked] = useState(false);
  const sendAgain = () => {
    setIsAsked(false);
    if (tempId) void retry(tempId);
  };
  if (status === 'sending') {
    return <ActivityIndicator aria-label="发送中" size="small" color={getColor('ali_primary')} />;
  }
  if (!canBeSent(message)) return null;
  return (
    <>
      <IconButton
        size={20}
        aria-label="重新发送"
        hoverType="opacity"
        hitSlop={12}
        onPress={status === 'uncertain' ? () => setIsAsked(true) : sendAgain}
        style={styles.retry}
      >
        <RefreshCw size={12} strokeWidth={2.5} color={palette.white} />
      </IconButton>
      <GeneralModal
        type="confirm"
        visible={isAsked}
        title="重新发送这条消息？"
        description="买家可能已经收到这条消息。重新发送后，买家可能会收到两条。"
        confirmText="重新发送"
        onClose={() => setIsAsked(false)}
        onConfirm={sendAgain}
      />
    </>
  );
}

const styles = StyleSheet.create({
  message: {gap: 6},
  atLeft: {alignItems: 'flex-start'},
  atRight: {alignItems: 'flex-end'},
  header: {flexDirection: 'row', alignSelf: 'stretch', alignItems: 'center', gap: 8},
  body: {flexDirection: 'row', alignItems: 'center', gap: 8, maxWidth: '90%'},
  mirrored: {flexDirection: 'row-reverse'},
  name: {flexShrink: 1, maxWidth: '60%', fontSize: ms(13), lineHeight: ms(18), fontWeight: '500'},
  small: {fontSize: font.xs, lineHeight: ms(18)},
  content: {flexShrink: 1, minWidth: 0},
  retry: {backgroundColor: AMBER},
});
