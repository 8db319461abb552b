import * as Notifications from 'expo-notifications';

export interface LocalNotification {
  /** A notification with the id of one already shown takes its place. */
  id: string;
  title: string;
  body: string;
  data?: Record<string, unknown>;
  /** For news that changes often, such as progress: no sound, no banner. */
  quiet?: boolean;
}

const CHANNELS = {
  messages: {name: '消息', importance: Notifications.AndroidImportance.HIGH},
  progress: {name: '进度', importance: Notifications.AndroidImportance.LOW},
};

let channels: Promise<unknown> | undefined;

// Without a handler the system shows nothing while the app is open.
function prepare() {
  channels ??= Promise.all(
    Object.entries(CHANNELS).map(([id, channel]) => Notifications.setNotificationChannelAsync(id, channel)),
  );
  Notifications.setNotificationHandler({
    handleNotification: async ({request}) => {
      const isQuiet = request.content.data?.quiet === true;
      return {
        shouldShowBanner: !isQuiet,
        shouldShowList: true,
        shouldPlaySound: !isQuiet,
        shouldSetBadge: false,
      };
    },
  });
  return channels;
}

/** Shows a notification that the app raises itself. */
export async function showNotification({
  id,
  title,
  body,
  data,
  quiet = false,
}: LocalNotification): Promise<void> {
  await prepare();
  await Notifications.scheduleNotificationAsync({
    identifier: id,
    content: {title, body, data: {...data, quiet}},
    trigger: {channelId: quiet ? 'progress' : 'messages'},
  });
}

export async function removeNotification(id: string): Promise<void> {
  await Notifications.dismissNotificationAsync(id);
}
