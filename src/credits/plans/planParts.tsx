import {useMemo, type ReactNode} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import Svg, {Path} from 'react-native-svg';
import {formatPrice} from '@/state/credits/points';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {Check, type Icon} from '@/ui/icons';
import {palette} from '@/ui/tokens';
import {useOneAtATime} from '@/ui/useOneAtATime';
import {parseDescriptionLines, parseDescriptionSections} from './description';
import type {PlanOffer} from './plans';

export function PlanBadge({
  title,
  background,
  color = palette.white,
}: {
  title: string;
  background: string;
  color?: string;
}) {
  return (
    <Text role="heading" style={[styles.badge, {backgroundColor: background, color}]}>
      {title}
    </Text>
  );
}

/** A row of small words around a figure, on a quiet ground. */
export function PointsLine({children}: {children: ReactNode}) {
  const {Colors} = useThemeContext();
  return <View style={[styles.points, {backgroundColor: Colors.BG_3}]}>{children}</View>;
}

interface TaggedLineProps {
  before: string;
  tag: string;
  after: string;
  color: string;
  Arrow?: Icon;
}

/** Names another plan in that plan's colour. */
export function TaggedLine({before, tag, after, color, Arrow}: TaggedLineProps) {
  const {Colors} = useThemeContext();
  const plain = [styles.text, {color: Colors.TEXT_1}];
  return (
    <View style={styles.line}>
      {Arrow && <Arrow size={14} color={color} />}
      <Text style={plain}>{before}</Text>
      <View>
        <View style={[styles.tagGround, {backgroundColor: color}]} />
        <Text style={[styles.text, styles.tag, {color}]}>{tag}</Text>
      </View>
      <Text style={plain}>{after}</Text>
    </View>
  );
}

/** What a paid plan gives: all of the plan below, then its own. */
export function PlanBenefits({offer, Arrow}: {offer: PlanOffer; Arrow: Icon}) {
  const {Colors} = useThemeContext();
  const {includes, packageInfo, color} = offer;
  return (
    <>
      {includes && (
        <TaggedLine
          before="含"
          tag={includes.name}
          after="所有功能"
          color={Colors[includes.color]}
          Arrow={Arrow}
        />
      )}
      <PlanDescription text={packageInfo?.description} color={Colors[color]} />
    </>
  );
}

export function PlanDescription({text, color}: {text: string | undefined; color: string}) {
  const {Colors} = useThemeContext();
  const sections = useMemo(() => parseDescriptionSections(parseDescriptionLines(text)), [text]);
  return sections.map(({title, subtitles, descriptions}, place) => (
    <View key={place} style={styles.section}>
      <View style={styles.entry}>
        <FreeFeatureCheckIcon color={color} />
        <Text style={[styles.text, styles.title, {color: Colors.TEXT_1}]}>{title}</Text>
      </View>
      {subtitles.map((subtitle, at) => (
        <Text key={at} style={[styles.subtitle, styles.indented, {color}]}>
          {subtitle}
        </Text>
      ))}
      {descriptions.map((bullet, at) => (
        <View key={at} style={[styles.entry, styles.indented]}>
          <View style={styles.tick}>
            <Check size={12} color={color} />
          </View>
          <Text style={[styles.bullet, {color: Colors.TEXT_1}]}>{bullet}</Text>
        </View>
      ))}
    </View>
  ));
}

/** As high as a line, so that it stays beside the first of a long title. */
function FreeFeatureCheckIcon({color}: {color: string}) {
  return (
    <Svg width={12} height={22} viewBox="0 -5 12 22" fill="none">
      <Path
        d="M1 6.5 4.5 10 11 2.5"
        stroke={color}
        strokeWidth={1.5}
        strokeLinecap="round"
        strokeLinejoin="round"
      />
    </Svg>
  );
}

interface SubscribeButtonProps {
  offer: PlanOffer;
  /** For somebody who does not have the plan yet. */
  buyLabel?: string;
  decimals: number;
  /** The button rests until a promise that comes back has settled. */
  onPress: () => unknown;
}

export function SubscribeButton({offer, buyLabel = '立即抢购', decimals, onPress}: SubscribeButtonProps) {
  const {Colors} = useThemeContext();
  const [isBusy, runAlone] = useOneAtATime();
  const priceLabel = `¥ ${formatPrice(offer.dueNow, decimals)}`;
  return (
    <GeneralPressable
      aria-busy={isBusy}
      disabled={isBusy}
      hoverType="opacity"
      onPress={() => runAlone(onPress)}
      style={[
        styles.button,
        {backgroundColor: Colors[offer.color], borderRadius: offer.tier === 3 ? 12 : 16},
      ]}
    >
      <Text style={styles.buttonText}>{offer.isRenewal ? '立即续费' : buyLabel}</Text>
      <Text style={styles.buttonText}>{priceLabel}</Text>
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  badge: {
    alignSelf: 'flex-start',
    paddingHorizontal: 10,
    borderRadius: 8,
    fontSize: 15,
    lineHeight: 30,
    fontWeight: '700',
  },
  points: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 10,
    paddingVertical: 8,
    borderRadius: 10,
  },
  line: {flexDirection: 'row', alignItems: 'center', gap: 6},
  text: {fontSize: 14, lineHeight: 22},
  tagGround: {...StyleSheet.absoluteFill, borderRadius: 6, opacity: 0.12},
  tag: {paddingHorizontal: 6, fontWeight: '600'},
  section: {gap: 2},
  entry: {flexDirection: 'row', gap: 8},
  title: {flex: 1, fontWeight: '600'},
  indented: {marginLeft: 20},
  subtitle: {fontSize: 12, lineHeight: 18},
  tick: {height: 22, justifyContent: 'center'},
  bullet: {flex: 1, fontSize: 13, lineHeight: 22},
  button: {
    height: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: 20,
  },
  buttonText: {color: palette.white, fontSize: 16, lineHeight: 22, fontWeight: '700', userSelect: 'none'},
});
