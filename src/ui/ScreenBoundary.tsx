import {Component, type PropsWithChildren} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {GeneralMobileHeader, TAB_HEADER_HEIGHT} from './layout/GeneralMobileHeader';
import {GeneralPressable} from '@/ui/GeneralPressable';

type Props = PropsWithChildren<{
  /** The way back, for a screen whose own header falls with it. */
  onBack?: () => void;
  /** What is shown, such as a path or a record's id: with another one, drawing is tried again. */
  subject?: unknown;
}>;

interface State {
  subject: unknown;
  hasFailed: boolean;
}

let reportFailure: ((error: Error) => void) | undefined;

export function setDrawingFailureHandler(handler: (error: Error) => void): void {
  reportFailure = handler;
}

/** A failure while drawing costs this screen or panel alone, which offers to draw again. */
export class ScreenBoundary extends Component<Props, State> {
  override state = {subject: this.props.subject, hasFailed: false};

  static getDerivedStateFromProps({subject}: Props, state: State): State | null {
    return subject === state.subject ? null : {subject, hasFailed: false};
  }

  static getDerivedStateFromError() {
    return {hasFailed: true};
  }

  override componentDidCatch(error: Error) {
    reportFailure?.(error);
  }

  override render() {
    const {onBack, children} = this.props;
    if (!this.state.hasFailed) return children;
    return (
      <View style={styles.page}>
        {onBack && <GeneralMobileHeader blur={false} minHeight={TAB_HEADER_HEIGHT} onBackPress={onBack} />}
        <View role="alert" style={styles.middle}>
          <Text style={styles.text}>页面出错了，请重试</Text>
          <GeneralPressable style={styles.button} onPress={() => this.setState({hasFailed: false})}>
            <Text style={styles.label}>重新加载</Text>
          </GeneralPressable>
        </View>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: {flex: 1, backgroundColor: '#ffffff'},
  middle: {flex: 1, alignItems: 'center', justifyContent: 'center', gap: 20, padding: 24},
  text: {fontSize: 16, color: '#2D3644'},
  button: {
    minHeight: 44,
    justifyContent: 'center',
    paddingHorizontal: 24,
    borderRadius: 22,
    backgroundColor: '#40D2BF',
  },
  label: {fontSize: 16, color: '#ffffff'},
});
