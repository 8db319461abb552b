/** A browser takes this question only after a click, and the app shows no notice here that would need it. */
export async function askForNotifications(): Promise<void> {}

/** A browser keeps its permissions behind the lock beside the address; no page can open that. */
export async function openAppSettings(): Promise<void> {}
