/** What a panel leaves to the chat beside it. */
const LEAST_CHAT_WIDTH = 382;

/** The widths that the panel may take. `room` is what it shares with the chat. */
export function panelRoom(windowWidth: number, room: number) {
  const minWidth = Math.min(320, Math.max(260, 0.35 * windowWidth));
  const coversChat = room - minWidth < LEAST_CHAT_WIDTH;
  const widest = Math.min(0.6 * windowWidth, coversChat ? room : room - LEAST_CHAT_WIDTH);
  return {
    firstWidth: Math.max(320, 0.35 * windowWidth),
    minWidth,
    maxWidth: Math.max(minWidth, widest),
    /** There is no room for both: the panel lies over the chat. */
    coversChat,
  };
}
