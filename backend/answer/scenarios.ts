import type {AnswerSteps, Turn} from './turn.ts';

export function chooseAnswer(turn: Turn): AnswerSteps {
  return fallback(turn);
}

export function afterUnknownQuestion(turn: Turn): AnswerSteps {
  return fallback(turn);
}

function* fallback(turn: Turn): AnswerSteps {
  yield {event: {type: 'i', v: '理解需求\n'}};
  yield {pause: 500};
  yield {event: {type: 'i', v: '+++'}};
  yield {event: {type: 'response_message', v: {id: turn.answer.id, thinking_seconds: 1}}};
  yield {event: {type: 'f', v: '收到，'}};
  yield {pause: 100};
  yield {event: {type: 'f', v: '我来看看。'}};
}
