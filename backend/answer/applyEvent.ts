import type {
  ChatCard,
  ChatMessage,
  CompanyCard,
  Interrupt,
  PointsDetail,
  TradeRecord,
} from '../data/records.ts';
import type {AnswerEvent} from './script.ts';

/** Behind the whole text, however long it grows. */
const AFTER_TEXT = 99999;

type Action = {index: number; type: string} & Record<string, unknown>;

const isUnnamedReport = ({type, key}: Action) => type === 'report' && !key;

function editActions(message: ChatMessage, edit: (actions: Action[]) => Action[]): void {
  const words = message.actions.filter(action => !action.startsWith('{'));
  const actions = message.actions
    .filter(action => action.startsWith('{'))
    .map(action => JSON.parse(action) as Action);
  message.actions = [...edit(actions).map(action => JSON.stringify(action)), ...words];
}

/** Keeps the stored answer in step with what the stream tells. */
export function applyEvent(message: ChatMessage, event: AnswerEvent): void {
  if (event.done) message.thinking = false;
  const at = message.message.length;
  switch (event.type) {
    case 'response_message':
      Object.assign(message, event.v);
      break;
    case 'i':
      message.status += String(event.v);
      break;
    case 'f':
      message.message += String(event.v);
      message.thinking = false;
      break;
    case 'interrupt':
      message.interrupts.push((event.v ?? null) as Interrupt | null);
      break;
    case 'chat_card': {
      const card = {...(event.v as ChatCard), chat_id: message.chat_id, chat_messages_id: message.id};
      editActions(message, actions => [...actions, {index: AFTER_TEXT, type: 'chat_card', card}]);
      break;
    }
    case 'chat_card_update': {
      const change = event.v as Partial<ChatCard>;
      editActions(message, actions =>
        actions.map(action => {
          const card = action.card as ChatCard | undefined;
          return card?.id === change.id ? {...action, card: {...card, ...change}} : action;
        }),
      );
      break;
    }
    case 'company_basic': {
      const place = {chat_id: message.chat_id, chat_message_id: message.id};
      const company_basic = {...(event.v as CompanyCard), ...place};
      editActions(message, actions => [
        ...actions,
        {index: AFTER_TEXT, type: 'company_basic', company_basic},
      ]);
      break;
    }
    case 'tendata': {
      const news = event.v as TradeRecord[];
      editActions(message, actions => {
        const rowsOf = (action?: Action) => (action?.record ?? []) as TradeRecord[];
        // Behind more text, other records are another company's.
        const old = actions.findLast(
          action =>
            action.type === 'tendata' &&
            (action.index === at || rowsOf(action).some(({id}) => news.some(row => row.id === id))),
        );
        const known = rowsOf(old);
        const record = [...known, ...news.filter(row => !known.some(({id}) => id === row.id))];
        const merged = {index: at, type: 'tendata', record};
        return old ? actions.map(action => (action === old ? merged : action)) : [...actions, merged];
      });
      break;
    }
    case 't':
      editActions(message, actions =>
        actions.some(isUnnamedReport)
          ? actions
          : [...actions, {index: at, type: 'report', key: '', name: ''}],
      );
      break;
    case 'rc_done': {
      const report = {key: event.report_key, name: event.report_name};
      // A second edition takes the place of the first.
      editActions(message, actions =>
        actions
          .filter(action => action.type !== 'report' || action.key !== report.key)
          .map(action => (isUnnamedReport(action) ? {...action, ...report} : action)),
      );
      message.report_key = String(event.report_key);
      message.report_name = String(event.report_name);
      break;
    }
    case 'inquirer_reply':
      if (!message.actions.includes('inquirer_reply')) message.actions.push('inquirer_reply');
      break;
    case 'credit': {
      const {total_points, points_details} = event.v as {
        total_points: number;
        points_details: PointsDetail[];
      };
      Object.assign(message, {total_points, points_details});
      break;
    }
    case 'stopped':
      Object.assign(message, {type: 'CANCELLED', thinking: false});
      break;
    case 'e':
      Object.assign(message, {type: 'ERROR', message: event.v, thinking: false});
      break;
    case 'violation':
      Object.assign(message, {type: 'VIOLATION', message: event.v, thinking: false});
      break;
    default:
      break;
  }
}
