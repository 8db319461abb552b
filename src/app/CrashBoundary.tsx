import {Component, type PropsWithChildren} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {reportDrawingFailure} from './crashReports';

/** Reports a failure while drawing and offers to draw again, instead of an empty window. */
export class CrashBoundary extends Component<PropsWithChildren, {hasFailed: boolean}> {
  override state = {hasFailed: false};

  static getDerivedStateFromError() {
    return {hasFailed: true};
  }

  override componentDidCatch(error: Error) {
    reportDrawingFailure(error);
  }

  override render() {
    if (!this.state.hasFailed) return this.props.children;
    return (
      <View style={styles.page}>
        <Text style={styles.text}>页面出错了，请重试</Text>
        <GeneralPressable style={styles.button} onPress={() => this.setState({hasFailed: false})}>
          <Text style={styles.label}>重新加载</Text>
        </GeneralPressable>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: {flex: 1, alignItems: 'center', justifyContent: 'center', gap: 20, backgroundColor: '#ffffff'},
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
