import {Component, type PropsWithChildren} from 'react';
import type {ChatMessage} from '@/chat/types';
import {Notice} from './MessageNotes';

type Props = PropsWithChildren<{message: ChatMessage}>;

/** A record that cannot be drawn takes only its own place in the chat, until it changes. */
export class MessageBoundary extends Component<Props, {hasFailed: boolean}> {
  override state = {hasFailed: false};

  static getDerivedStateFromError() {
    return {hasFailed: true};
  }

  override componentDidCatch(error: Error) {
    console.error('Failed to draw message', this.props.message.id, error);
  }

  override componentDidUpdate({message}: Props) {
    if (this.state.hasFailed && message !== this.props.message) this.setState({hasFailed: false});
  }

  override render() {
    return this.state.hasFailed ? <Notice text="这条消息无法显示" /> : this.props.children;
  }
}
