import type {User} from '../data/rows.ts';
import type {State} from '../data/state.ts';

/** Removes the account and everything that belongs to it. */
export function deleteUser(state: State, user: User): void {
  const {user_id} = user;
  const isOwn = (row: {user_id: string}) => row.user_id === user_id;
  for (const chat of state.chats.group(user_id)) state.messages.deleteGroup(chat.id);
  for (const inquirer of state.inquirers.filter(isOwn)) state.inquirerMessages.deleteGroup(inquirer.id);
  for (const account of state.mailAccounts.filter(isOwn)) state.mails.deleteGroup(account.id);
  const tables = [
    state.chats,
    state.files,
    state.tradeFiles,
    state.favoriteGroups,
    state.favoriteFiles,
    state.sharings,
    state.inquirers,
    state.companies,
    state.tags,
    state.ledger,
    state.orders,
    state.notifyMessages,
    state.memberships,
    state.mailAccounts,
  ];
  for (const table of tables) table.deleteWhere(isOwn);
  for (const [path, stored] of state.objects) if (stored.owner === user_id) state.objects.delete(path);
  for (const [token, session] of state.sessions) if (isOwn(session)) state.sessions.delete(token);
  state.users.delete(user.id);
}
