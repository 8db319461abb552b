import type {State} from '../state.ts';
import {seedEmpty} from './empty.ts';

export function seedDemo(state: State): void {
  const user = seedEmpty(state);
  const chat = state.chats.insert({user_id: user.user_id, name: '德国工业阀门客户挖掘'});
  state.messages.insert({chat_id: chat.id, message: '你好'});
}
