import {type ComponentRef, type ReactNode, type Ref} from 'react';
import {
  Pressable,
  StyleSheet,
  View,
  type LayoutChangeEvent,
  type PressableProps,
  type StyleProp,
  type ViewStyle,
} from 'react-native';
import {tellCurrent} from '@/device/repairs/currentItem';
import {useRole} from '@/device/repairs/pressableRole';
import {useThemeContext} from './ColorThemeProvider';

interface PressState {
  pressed: boolean;
  /** A pointer rests over the surface; absent where there is none. */
  hovered?: boolean;
}

export interface GeneralPressableProps extends Omit<
  PressableProps,
  'style' | 'children' | 'disabled' | 'ref'
> {
  disabled?: boolean;
  'aria-current'?: boolean | 'page';
  /** False takes away every pressed look; presses still arrive. */
  hoverEnabled?: boolean;
  hoverType?: 'color' | 'opacity' | 'shadow' | (string & {});
  disabledOpecity?: number;
  /** Laid over everything else while pressed or pointed at. */
  hoverStyle?: StyleProp<ViewStyle>;
  style?: StyleProp<ViewStyle>;
  onLayout?: (event: LayoutChangeEvent) => void;
  children?: ReactNode | ((state: PressState) => ReactNode);
  ref?: Ref<ComponentRef<typeof Pressable>>;
}

/** The overlay follows the surface's own corners, or those of a style list's first entry. */
function overlayRadius(style: StyleProp<ViewStyle>) {
  const first: unknown = Array.isArray(style) ? style[0] : style;
  return StyleSheet.flatten(first as StyleProp<ViewStyle>)?.borderRadius;
}

/** A browser knows no `hitSlop`; there an invisible part of the surface reaches out as far. */
function outwards(hitSlop: NonNullable<PressableProps['hitSlop']>): ViewStyle {
  if (typeof hitSlop === 'number') return {top: -hitSlop, right: -hitSlop, bottom: -hitSlop, left: -hitSlop};
  const {top = 0, right = 0, bottom = 0, left = 0} = hitSlop;
  return {top: -top, right: -right, bottom: -bottom, left: -left};
}

export function GeneralPressable({
  disabled = false,
  hoverEnabled = true,
  hoverType = 'color',
  disabledOpecity = 0.4,
  hoverStyle,
  style,
  children,
  role = 'button',
  ref,
  hitSlop,
  'aria-current': current,
  ...rest
}: GeneralPressableProps) {
  const {Colors} = useThemeContext();
  const identity = useRole(role, ref);
  const isActive = ({pressed, hovered}: PressState) => hoverEnabled && !disabled && (pressed || !!hovered);

  return (
    <Pressable
      {...identity}
      {...(current !== undefined && tellCurrent(current))}
      {...rest}
      hitSlop={hitSlop}
      disabled={disabled}
      style={(state: PressState) => [
        style,
        disabled && {opacity: disabledOpecity},
        isActive(state) && hoverType === 'opacity' && styles.dimmed,
        isActive(state) && hoverType === 'shadow' && styles.lifted,
        {cursor: hoverEnabled && !disabled ? 'pointer' : 'auto'},
        isActive(state) && hoverStyle,
      ]}
    >
      {(state: PressState) => (
        <>
          {hitSlop != null && <View style={[styles.reach, outwards(hitSlop)]} />}
          {isActive(state) && hoverType === 'color' && (
            <View
              style={[
                styles.overlay,
                {backgroundColor: Colors.BG_HOVER_NEW, borderRadius: overlayRadius(style)},
              ]}
            />
          )}
          {typeof children === 'function' ? children(state) : children}
        </>
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  reach: {position: 'absolute'},
  dimmed: {opacity: 0.8},
  lifted: {
    shadowColor: 'rgba(0, 0, 0, 0.12)',
    shadowOffset: {width: 0, height: 2},
    shadowOpacity: 0.7,
    shadowRadius: 12,
    elevation: 4,
  },
  overlay: {position: 'absolute', top: 0, right: 0, bottom: 0, left: 0, pointerEvents: 'none'},
});
