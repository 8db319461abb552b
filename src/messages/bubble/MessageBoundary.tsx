import {Component, type PropsWithChildren, type ReactNode} from 'react';
import type {ChatMessage} from '@/state/chat/types';

type Props = PropsWithChildren<{message: ChatMessage; fallback: ReactNode}>;

interface State {
  /** The record that was drawn last, or that could not be. */
  message: ChatMessage;
  hasFailed: boolean;
}

/** A record that cannot be drawn takes only its own place in the chat, until it changes. */
export class MessageBoundary extends Component<Props, State> {
  override state = {message: this.props.message, hasFailed: false};

  static getDerivedStateFromProps({message}: Props, state: State): State | null {
    return message === state.message ? null : {message, hasFailed: false};
  }

  static getDerivedStateFromError() {
    return {hasFailed: true};
  }

  override componentDidCatch(error: Error) {
    console.error('Failed to draw message', this.props.message.id, error);
  }

  override render() {
    return this.state.hasFailed ? this.props.fallback : this.props.children;
  }
}
