import {createElement, type ReactElement, type ReactNode} from 'react';
import {Pressable, Text, View} from 'react-native';
import {
  PRESSED_OPACITY,
  type PlainSpanProps,
  type PlainSurfaceProps,
  type PlainTextProps,
  type PlainViewProps,
} from './Plain.types';

/** A view of which long lists and texts have hundreds. Nothing can be placed absolutely against it. */
export const PlainView: (props: PlainViewProps) => ReactNode = View;

/** A text that stands in no other text. */
export const PlainText = ({level, ...text}: PlainTextProps) => (
  <Text {...text} {...(level && {role: 'heading', 'aria-level': level})} />
);

/** The same as elements, without a component around each: a long text has hundreds of them. */
export const plainView = (view: PlainViewProps, ...children: ReactNode[]): ReactElement =>
  createElement(View, view, ...children);

export const plainText = ({level, ...text}: PlainTextProps, ...children: ReactNode[]): ReactElement =>
  createElement(Text, {...text, ...(level && {role: 'heading', 'aria-level': level})}, ...children);

/** A part of a text. */
export const plainSpan = (span: PlainSpanProps, ...children: ReactNode[]): ReactElement =>
  createElement(Text, {...span, role: span.onPress && 'link'}, ...children);

/** Hears the presses that nothing in it takes. */
export const plainSurface = (
  {choice, style, onPress}: PlainSurfaceProps,
  ...children: ReactNode[]
): ReactElement =>
  createElement(
    Pressable,
    {
      accessible: !!choice,
      role: choice ? 'checkbox' : 'none',
      accessibilityLabel: choice?.label,
      'aria-checked': choice?.isChecked,
      tabIndex: choice ? 0 : -1,
      onPress,
      style: ({pressed}) => [style, choice && pressed && {opacity: PRESSED_OPACITY}],
    },
    ...children,
  );
