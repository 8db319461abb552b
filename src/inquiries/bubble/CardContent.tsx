import type {PropsWithChildren} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {Picture} from '@/device/views/Picture';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {openAndTell} from '@/ui/openAndTell';
import {font, ms, palette} from '@/ui/tokens';
import {pageAddress} from '../pageAddress';
import {imageOfLine, splitInquiryId, textOfLine, valueOfLine} from './cardLines';
import type {ContentProps} from './contentProps';
import {payloadOf} from './payload';

const QUANTITY = '采购数量';
const REQUEST = '详细需求';

/** What a buyer asks for. Its first line is the page's own heading. */
export function InquiryContent({message}: ContentProps) {
  const {getColor} = useThemeContext();
  const [, product, quantity, request] = payloadOf(message).rows ?? [];
  const [image, title] = [imageOfLine(product), textOfLine(product)];
  const detail = splitInquiryId(valueOfLine(request ?? '', REQUEST));
  const grey = getColor('ali_message_bubble_buyer');
  return (
    <Card width={360}>
      <View style={[styles.heading, {borderColor: grey}]}>
        <Line text="询盘" look="title" />
      </View>
      {!!(image || title) && (
        <View style={styles.product}>
          {!!image && (
            <Picture source={{uri: pageAddress(image)}} style={[styles.thumbnail, {backgroundColor: grey}]} />
          )}
          <Line text={title} lines={3} />
        </View>
      )}
      {!!(quantity || request) && (
        <View style={[styles.facts, {backgroundColor: grey}]}>
          {!!quantity && (
            <View>
              <Line text={QUANTITY} look="label" />
              <Line text={valueOfLine(quantity, QUANTITY)} />
            </View>
          )}
          {!!request && (
            <View>
              <Line text={REQUEST} look="label" />
              <Line text={detail.text} lines={3} />
              <Line text={detail.id && `ID: ${detail.id}`} look="label" />
            </View>
          )}
        </View>
      )}
    </Card>
  );
}

export function OrderContent({message}: ContentProps) {
  const {orderId, productId} = payloadOf(message);
  return (
    <LinkedCard message={message}>
      <Line text={orderId ? `Order: ${orderId}` : productId && `Product: ${productId}`} look="label" />
    </LinkedCard>
  );
}

export const RecommendContent = ({message}: ContentProps) => <LinkedCard message={message} />;

export function CatalogContent({message}: ContentProps) {
  const [cover, title] = payloadOf(message).rows ?? [];
  return (
    <Card image={imageOfLine(cover)}>
      <Line text={title} look="title" lines={2} />
    </Card>
  );
}

export function ProductContent({message}: ContentProps) {
  const [cover, , label, title, price] = payloadOf(message).rows ?? [];
  return (
    <Card image={imageOfLine(cover)}>
      <Line text={label} look="label" />
      <Line text={title} look="title" lines={3} />
      <Line text={price} />
    </Card>
  );
}

function LinkedCard({message, children}: PropsWithChildren<ContentProps>) {
  const {cardUrl, imageUrls = message.url_list, rows} = payloadOf(message);
  return (
    <Card image={imageUrls?.[0]} address={cardUrl}>
      {children}
      {/* A line that holds the card's picture would show its address. */}
      {rows?.map((row, place) => (
        <Line key={place} text={textOfLine(row)} lines={3} />
      ))}
    </Card>
  );
}

interface CardProps {
  width?: number;
  image?: string;
  /** Where a press on the card leads. */
  address?: string;
}

function Card({width = 280, image, address, children}: PropsWithChildren<CardProps>) {
  const {getColor} = useThemeContext();
  const grey = getColor('ali_message_bubble_buyer');
  const style = [styles.card, {width, borderColor: grey}];
  const content = (
    <>
      {!!image && (
        <Picture source={{uri: pageAddress(image)}} style={[styles.cover, {backgroundColor: grey}]} />
      )}
      {children}
    </>
  );
  if (!address) return <View style={style}>{content}</View>;
  return (
    <GeneralPressable
      aria-label="Open card"
      onPress={() => void openAndTell(pageAddress(address))}
      style={style}
    >
      {content}
    </GeneralPressable>
  );
}

interface LineProps {
  text: string | undefined;
  look?: 'title' | 'plain' | 'label';
  lines?: number;
}

function Line({text, look = 'plain', lines = 1}: LineProps) {
  const {getColor} = useThemeContext();
  if (!text) return null;
  const color = getColor(look === 'label' ? 'ali_message_time' : 'ali_message');
  return (
    <Text numberOfLines={lines} style={[styles[look], {color}]}>
      {text}
    </Text>
  );
}

const styles = StyleSheet.create({
  card: {
    gap: 6,
    maxWidth: '100%',
    padding: 12,
    borderWidth: 1,
    borderRadius: 12,
    backgroundColor: palette.bg_1,
  },
  cover: {width: '100%', height: 300, marginBottom: 4, borderRadius: 8},
  heading: {paddingBottom: 10, borderBottomWidth: 1},
  product: {flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 6},
  thumbnail: {width: 60, height: 60, borderRadius: 8},
  facts: {gap: 8, padding: 12, borderRadius: 8},
  title: {fontSize: font.sm, lineHeight: ms(20), fontWeight: '600'},
  plain: {flexShrink: 1, fontSize: font.sm, lineHeight: ms(20)},
  label: {fontSize: font.xs, lineHeight: ms(18)},
});
