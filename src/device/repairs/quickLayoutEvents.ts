/** The phone's system tells sizes and places by itself. */
export function makeLayoutEventsQuick(): void {}
