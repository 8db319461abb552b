import {DeviceEventEmitter, NativeModules} from 'react-native';
import type {PushClient, PushEvents} from './notifications.types';

interface NativePush extends Omit<PushClient, 'init' | 'listen' | 'removeAllNotifications'> {
  init(): void;
  clearAllNotifications(): void;
  clearNotificationById(notification: {notificationId: number}): void;
}

function native(): NativePush {
  const module: NativePush | null | undefined = NativeModules.JPushModule;
  if (!module) throw new Error('The app was built without the push service.');
  return module;
}

export const pushClient: PushClient = {
  // Android reads key and channel from the manifest, where the build has put them.
  init: () => native().init(),
  getRegistrationID: answer => native().getRegistrationID(answer),
  addLocalNotification: notification => native().addLocalNotification(notification),
  removeLocalNotification({messageID}) {
    // The first withdraws a notification that waits for its time, the second one that is already shown.
    native().removeLocalNotification({messageID});
    native().clearNotificationById({notificationId: Number(messageID)});
  },
  removeAllNotifications: () => native().clearAllNotifications(),
  setTags: change => native().setTags(change),
  setAlias: change => native().setAlias(change),
  deleteAlias: change => native().deleteAlias(change),
  listen(name, listener) {
    DeviceEventEmitter.addListener(name, event => {
      // Android calls the outcome `code`.
      const named = name === 'TagAliasEvent' ? {...event, errorCode: event.code} : event;
      listener(named as PushEvents[typeof name]);
    });
  },
};
