interface LocalNotification {
  /** A whole number below 2^31 as text. A notification with the id of one already shown takes its place. */
  messageID: string;
  title: string;
  content: string;
  extras: Record<string, unknown>;
}

export interface PushEvents {
  ConnectEvent: {connectEnable: boolean};
  /** A notification that a server sent. */
  NotificationEvent: unknown;
  LocalNotificationEvent: unknown;
  /** The outcome of a change of tags or alias; 0 stands for success. */
  TagAliasEvent: {errorCode: number; sequence?: number};
}

/** The push service's client. Each operation may throw. */
export interface PushClient {
  /** Throws in an app that was built without the service. */
  init(parameters: {appKey: string; channel: string; production: boolean}): void;
  getRegistrationID(answer: (result: {registerID?: string}) => void): void;
  addLocalNotification(notification: LocalNotification): void;
  removeLocalNotification(notification: {messageID: string}): void;
  /** Also those that an earlier run of the app has left. */
  removeAllNotifications(): void;
  /** Replaces the device's tags. */
  setTags(change: {sequence: number; tags: string[]}): void;
  setAlias(change: {sequence: number; alias: string}): void;
  deleteAlias(change: {sequence: number}): void;
  /** Listens for as long as the process runs. */
  listen<Name extends keyof PushEvents>(name: Name, listener: (event: PushEvents[Name]) => void): void;
}
