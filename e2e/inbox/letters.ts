import type {BackendControls} from '../../backend/server.ts';
import {ANNA, BOB, CARL} from './ground.ts';

/** `last` is the newest message of the conversation. */
export const BUYERS = [
  {name: 'Anna', cid: ANNA, last: 'Anna 45'},
  {name: 'Bob', cid: BOB, last: 'Bob 3'},
  {name: 'Carl', cid: CARL, last: 'Carl 2'},
];
export type Buyer = (typeof BUYERS)[number];

/** A chat "About Anna" and so on, with a letter that waits to be filled in. */
export function writeLetters({state}: BackendControls) {
  const {user_id} = state.demoUser;
  for (const {name, cid} of BUYERS) {
    const link = {ali_inquirer_id: cid, inquirer_name: name};
    const {id: chat_id} = state.chats.insert({user_id, name: `About ${name}`, ...link});
    state.messages.insert({chat_id, message: 'A letter, please'});
    state.messages.insert({
      chat_id,
      type: 'SYSTEM',
      message: `Dear ${name}`,
      actions: ['inquirer_reply'],
      total_points: 1,
    });
  }
}
