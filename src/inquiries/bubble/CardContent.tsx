import type {PropsWithChildren} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {OpenablePicture, SmallPicture} from '@/messages/bubble/OpenablePicture';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {openAndTell} from '@/ui/openAndTell';
import {font, ms, palette} from '@/ui/tokens';
import {pageAddress} from '../pageAddress';
import {imagesIn, readInquiry, readLine, splitInquiryId, withoutImages, type CardLine} from './cardLines';
import type {ContentProps} from './contentProps';
import {OPEN_PICTURE} from './labels';
import {imagesOf, linesOf, payloadOf} from './payload';
import {READ_THERE, WrittenText} from './TextContent';

const HEADING = '询盘';

/** What a buyer asks for. */
export function InquiryContent({message}: ContentProps) {
  const {getColor} = useThemeContext();
  const [first = '', ...rest] = linesOf(message);
  const parts = readInquiry(first === HEADING ? rest : [first, ...rest]);
  const grey = getColor('ali_message_bubble_buyer');
  return (
    <Card width={360}>
      <View style={[styles.heading, {borderColor: grey}]}>
        <Line text={HEADING} look="title" />
      </View>
      {parts.length === 0 && <Line text={READ_THERE} look="label" />}
      {parts.map((part, place) =>
        typeof part === 'string' ? (
          <Goods key={place} line={readLine(part)} />
        ) : (
          <View key={place} style={[styles.facts, {backgroundColor: grey}]}>
            {part.map(({label, text}, row) => (
              <View key={row}>
                <Line text={label} look="label" />
                <Letter text={text} />
              </View>
            ))}
          </View>
        ),
      )}
    </Card>
  );
}

/** A buyer's own words, with all that he has put between them. */
function Letter({text}: {text: string}) {
  const {getColor} = useThemeContext();
  // The page ends some lines twice.
  const {text: words, id} = splitInquiryId(withoutImages(text).replace(/\n{3,}/g, '\n\n'));
  const images = imagesIn(text);
  return (
    <>
      {!!words && <WrittenText text={words} style={[styles.plain, {color: getColor('ali_message')}]} />}
      {images.length > 0 && <Goods line={{images, words: ''}} />}
      <Line text={id && `ID: ${id}`} look="label" />
    </>
  );
}

export function OrderContent({message}: ContentProps) {
  const {orderId, productId} = payloadOf(message);
  const note = orderId ? `Order: ${orderId}` : productId && `Product: ${productId}`;
  return <GoodsCard message={message} isLinked note={note} />;
}

export const RecommendContent = ({message}: ContentProps) => <GoodsCard message={message} isLinked />;

export const CatalogContent = ({message}: ContentProps) => (
  <GoodsCard message={message} looksOf={() => ['title']} />
);

/** The page begins with the kind of the card, which is plain to see. Of fewer lines nobody knows which is missing. */
export const ProductContent = ({message}: ContentProps) => (
  <GoodsCard message={message} looksOf={count => (count > 3 ? ['none', 'label', 'title'] : ['title'])} />
);

type Look = 'title' | 'plain' | 'label';

interface GoodsCardProps extends ContentProps {
  /** A press on it leads to the page's own card. */
  isLinked?: boolean;
  note?: string;
  /** How each of so many lines looks; without one it is plain. */
  looksOf?: (count: number) => (Look | 'none')[];
}

/** The first picture large, and below it all that the card says. */
function GoodsCard({message, isLinked = false, note, looksOf = () => []}: GoodsCardProps) {
  const {getColor} = useThemeContext();
  const all = linesOf(message).map(readLine);
  const cover = imagesOf(message)[0] ?? all.flatMap(({images}) => images)[0];
  const lines = all
    .map(({images, words}) => ({words, images: images.filter(image => image !== cover)}))
    .filter(({images, words}) => images.length > 0 || words);
  const looks = looksOf(lines.length);
  const picture = {
    address: pageAddress(cover ?? ''),
    style: [styles.cover, {backgroundColor: getColor('ali_message_bubble_buyer')}],
  };
  return (
    <Card address={isLinked ? payloadOf(message).cardUrl : undefined}>
      {!!cover &&
        (isLinked ? <SmallPicture {...picture} /> : <OpenablePicture {...picture} label={OPEN_PICTURE} />)}
      <Line text={note} look="label" />
      {lines.map((line, place) => {
        const look = looks[place] ?? 'plain';
        return look !== 'none' && <Goods key={place} line={line} look={look} canOpen={!isLinked} />;
      })}
      {!cover && !note && lines.length === 0 && <Line text={READ_THERE} look="label" />}
    </Card>
  );
}

/** One line of a card, with its pictures before it. */
function Goods({line, look, canOpen}: {line: CardLine; look?: Look; canOpen?: boolean}) {
  const {getColor} = useThemeContext();
  const {images, words} = line;
  if (images.length === 0) return <Line text={words} look={look} />;
  return (
    <View style={[styles.goods, images.length > 1 && styles.wrapped]}>
      {images.map((image, place) => (
        <OpenablePicture
          key={place}
          address={pageAddress(image)}
          label={OPEN_PICTURE}
          canOpen={canOpen}
          style={[styles.thumbnail, {backgroundColor: getColor('ali_message_bubble_buyer')}]}
        />
      ))}
      <Line text={words} look={look} />
    </View>
  );
}

interface CardProps {
  width?: number;
  /** Where a press on the card leads. */
  address?: string;
}

function Card({width = 280, address, children}: PropsWithChildren<CardProps>) {
  const {getColor} = useThemeContext();
  const style = [styles.card, {width, borderColor: getColor('ali_message_bubble_buyer')}];
  if (!address) return <View style={style}>{children}</View>;
  return (
    <GeneralPressable
      aria-label="Open card"
      onPress={() => void openAndTell(pageAddress(address))}
      style={style}
    >
      {children}
    </GeneralPressable>
  );
}

function Line({text, look = 'plain'}: {text: string | undefined; look?: Look}) {
  const {getColor} = useThemeContext();
  if (!text) return null;
  const color = getColor(look === 'label' ? 'ali_message_time' : 'ali_message');
  return <Text style={[styles[look], {color}]}>{text}</Text>;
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
  goods: {flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 6},
  wrapped: {flexWrap: 'wrap'},
  thumbnail: {width: 60, height: 60, borderRadius: 8},
  facts: {gap: 8, padding: 12, borderRadius: 8},
  title: {flexShrink: 1, fontSize: font.sm, lineHeight: ms(20), fontWeight: '600'},
  plain: {flexShrink: 1, fontSize: font.sm, lineHeight: ms(20)},
  label: {fontSize: font.xs, lineHeight: ms(18)},
});
