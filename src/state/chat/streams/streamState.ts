import type {SSEStreamState} from '../types';
import {fieldsOf, isMessageId, type KnownEvent} from './applyStreamEvent';

export const IDLE_STREAM: SSEStreamState = {isGenerating: false, currentMid: null};

/** What an event says about the chat: whether it is producing an answer, and in which message. */
export function nextStreamState(state: SSEStreamState, event: KnownEvent): SSEStreamState {
  const target = isMessageId(event.mid) ? event.mid : state.currentMid;
  switch (event.type) {
    case 'f':
      return {isGenerating: true, currentMid: target};
    case 'i':
      return target === null ? state : {isGenerating: true, currentMid: target};
    case 'query_message':
    case 'response_message': {
      const {id} = fieldsOf(event.v);
      return {isGenerating: true, currentMid: isMessageId(id) ? id : null};
    }
    case 'interrupt':
    case 't':
    case 'rc':
      return {...state, isGenerating: true};
    case 'stopped':
    case 'e':
    case 'violation':
      return {...state, isGenerating: false};
    case 'title':
    case 'rc_done':
    case 'chat_card':
    case 'chat_card_update':
    case 'company_basic':
    case 'tendata':
    case 'inquirer_reply':
    case 'bind':
    case 'credit':
      return state;
  }
}
