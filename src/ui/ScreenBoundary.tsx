import {Component, type PropsWithChildren, type ReactNode} from 'react';
import {StyleSheet, View} from 'react-native';
import {RetryNotice} from './states/RetryNotice';
import {palette} from './tokens';

type Props = PropsWithChildren<{
  /** Shown above the failure, for a screen whose own header falls with it. */
  header?: ReactNode;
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
    const {header, children} = this.props;
    if (!this.state.hasFailed) return children;
    return (
      <View style={styles.page}>
        {header}
        <RetryNotice
          text="页面出错了，请重试"
          buttonText="重新加载"
          onRetry={() => this.setState({hasFailed: false})}
        />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: {flex: 1, backgroundColor: palette.bg_1},
});
