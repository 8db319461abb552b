import {apiCall} from '@/core/request/apiCall';

/** Sends the name as it was typed. Tells whether the server took it. */
export async function renameChat(chatId: number, name: string): Promise<boolean> {
  try {
    const {status} = await apiCall(`/chats/${encodeURIComponent(chatId)}`, {
      method: 'PATCH',
      headers: {'Content-Type': 'application/json'},
      body: JSON.stringify({name}),
    });
    return status === 200;
  } catch (error) {
    console.error('Error updating conversation name:', error);
    return false;
  }
}
