import {Text, View, type TextProps, type TextStyle, type ViewProps, type ViewStyle} from 'react-native';
import {useIsCompact} from '../useIsCompact';
import {createThemedStyles, mergeStyles} from './styles';
import {useSafeTheme} from './ThemeProvider';

const themed = createThemedStyles(({colors, spacing, borderRadius, typography}) => {
  const {fontSize, fontWeight, lineHeight} = typography;
  const card: ViewStyle = {
    backgroundColor: colors.card,
    borderRadius: borderRadius.xl,
    borderWidth: 1,
    borderColor: colors.border,
    padding: spacing.lg,
    shadowColor: colors.foreground,
    shadowOffset: {width: 0, height: 1},
    shadowOpacity: 0.1,
    shadowRadius: 3,
    elevation: 1,
    flexDirection: 'column',
    gap: spacing.lg,
  };
  const cardOnPhone: ViewStyle = {padding: spacing.md};
  const content: ViewStyle = {paddingHorizontal: spacing.lg, paddingVertical: 0};
  const header: ViewStyle = {...content, flexDirection: 'column', gap: spacing.sm};
  const footer: ViewStyle = {...content, flexDirection: 'row', alignItems: 'center', gap: spacing.sm};
  const title: TextStyle = {
    fontSize: fontSize.lg,
    fontWeight: fontWeight.semibold,
    lineHeight: fontSize.lg * lineHeight.tight,
    color: colors.cardForeground,
  };
  const description: TextStyle = {
    fontSize: fontSize.sm,
    color: colors.mutedForeground,
    lineHeight: fontSize.sm * lineHeight.normal,
  };
  return {card, cardOnPhone, content, header, footer, title, description};
});

const useStyles = () => themed(useSafeTheme().theme);

export function Card({style, ...rest}: ViewProps) {
  const {card, cardOnPhone} = useStyles();
  const isCompact = useIsCompact();
  return <View style={mergeStyles<ViewStyle>(card, isCompact && cardOnPhone, style)} {...rest} />;
}

export function CardHeader({style, ...rest}: ViewProps) {
  return <View style={mergeStyles<ViewStyle>(useStyles().header, style)} {...rest} />;
}

export function CardTitle({style, ...rest}: TextProps) {
  return <Text style={mergeStyles<TextStyle>(useStyles().title, style)} {...rest} />;
}

export function CardDescription({style, ...rest}: TextProps) {
  return <Text style={mergeStyles<TextStyle>(useStyles().description, style)} {...rest} />;
}

export function CardAction({style, ...rest}: ViewProps) {
  return <View style={mergeStyles<ViewStyle>({alignSelf: 'flex-end', marginTop: -6}, style)} {...rest} />;
}

export function CardContent({style, ...rest}: ViewProps) {
  return <View style={mergeStyles<ViewStyle>(useStyles().content, style)} {...rest} />;
}

export function CardFooter({style, ...rest}: ViewProps) {
  return <View style={mergeStyles<ViewStyle>(useStyles().footer, style)} {...rest} />;
}
