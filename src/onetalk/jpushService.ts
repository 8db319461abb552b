import {getEnvVar} from '@/core/env';
import {pushClient} from '@/device/vendor/notifications';
import type {PushClient} from '@/device/vendor/notifications.types';

export const NOTIFICATION_TITLE_TEMPLATE = (name: string): string => `来自 ${name} 的未读消息`;
export const NOTIFICATION_DEFAULT_CONTENT = '您有一条未读消息';

interface Notice {
  title: string;
  content: string;
  extras?: Record<string, unknown>;
}

const MESSAGE_ID_LIMIT = 2_147_483_647;

/** The app's own notifications. Until the service is set up, every operation does nothing; none ever fails. */
export class JPushService {
  readonly LOG_PREFIX = '[JPushService]';
  isInitialized = false;
  sequence = 0;

  private readonly client: PushClient;
  private hasTriedSetUp = false;

  constructor(client = pushClient) {
    this.client = client;
    // A build without a key is in order for as long as it has nothing to announce.
    if (getEnvVar('JPUSH_APP_KEY')) this.init();
  }

  init(): void {
    if (this.isInitialized) return;
    this.hasTriedSetUp = true;
    const appKey = getEnvVar('JPUSH_APP_KEY');
    if (!appKey) {
      this.log('error', 'Initialization failed: JPUSH_APP_KEY not configured');
      return;
    }
    try {
      this.client.init({
        appKey,
        channel: getEnvVar('JPUSH_CHANNEL', 'default'),
        production: getEnvVar('JPUSH_PRODUCTION', 'false') === 'true',
      });
      this.client.getRegistrationID(({registerID}) => this.log('log', 'Registration ID:', registerID));
      this.listen();
      this.isInitialized = true;
      this.log('info', 'JPush initialized successfully');
    } catch (failure) {
      this.log('error', 'Initialization error:', failure);
    }
  }

  getNextSequence(): number {
    this.sequence += 1;
    return this.sequence;
  }

  generateMessageID(): string {
    return String(Math.floor(Math.random() * MESSAGE_ID_LIMIT));
  }

  /** Raises a notification of its own. */
  addLocalNotificationSimple(notice: Notice): void {
    this.addLocalNotification({...notice, messageID: this.generateMessageID()});
  }

  /** Takes the place of the notification with the same id. */
  addLocalNotification({messageID, title, content, extras = {}}: Notice & {messageID: string}): void {
    this.attempt('Failed to send local notification:', () =>
      this.client.addLocalNotification({messageID, title, content, extras}),
    );
  }

  // Without the service there is nothing to remove, and no reason to set it up.
  removeLocalNotification(messageID: string): void {
    if (!this.isInitialized) return;
    this.attempt('Failed to remove local notification:', () =>
      this.client.removeLocalNotification({messageID}),
    );
  }

  removeAllNotifications(): void {
    if (!this.isInitialized) return;
    this.attempt('Failed to remove the notifications:', () => this.client.removeAllNotifications());
  }

  async getRegistrationID(): Promise<string> {
    if (!this.isInitialized) return 'web-device-id';
    try {
      return await new Promise(resolve =>
        this.client.getRegistrationID(({registerID}) => resolve(registerID ?? '')),
      );
    } catch (failure) {
      this.log('error', 'Failed to get registration ID:', failure);
      return '';
    }
  }

  setTags(tags: string[]): void {
    this.attempt('Failed to set tags:', () => this.client.setTags({sequence: this.getNextSequence(), tags}));
  }

  setAlias(alias: string): void {
    this.attempt('Failed to set alias:', () =>
      this.client.setAlias({sequence: this.getNextSequence(), alias}),
    );
  }

  deleteAlias(): void {
    this.attempt('Failed to delete alias:', () =>
      this.client.deleteAlias({sequence: this.getNextSequence()}),
    );
  }

  private listen() {
    this.client.listen('ConnectEvent', event => {
      if (!event.connectEnable) this.log('error', 'Connection failed:', event);
    });
    // Without the notifications themselves, which hold buyers' names and messages.
    this.client.listen('NotificationEvent', () => this.log('log', 'Notification received:'));
    this.client.listen('LocalNotificationEvent', () => this.log('log', 'Local notification received:'));
    this.client.listen('TagAliasEvent', event => {
      if (event.errorCode !== 0) this.log('error', 'Tag/alias operation failed:', event);
    });
  }

  private attempt(failureLine: string, operation: () => void) {
    if (!this.hasTriedSetUp) this.init();
    if (!this.isInitialized) return;
    try {
      operation();
    } catch (failure) {
      this.log('error', failureLine, failure);
    }
  }

  private log(level: 'log' | 'info' | 'error', line: string, ...values: unknown[]) {
    console[level](`${this.LOG_PREFIX} ${line}`, ...values);
  }
}

/** There is only one: a second would set the service up, and listen to it, once more. */
export const jpushService = new JPushService();
