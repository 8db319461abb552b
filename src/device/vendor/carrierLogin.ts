import {DeviceEventEmitter, NativeModules} from 'react-native';
import type {CarrierLogin} from './carrierLogin.types';
import {noCarrierLogin} from './noCarrierLogin';

const native: Omit<CarrierLogin, 'listen'> | null | undefined = NativeModules.JVerificationModule;

/** The carrier's one-tap login, or one that is never available when the app was built without a key for it. */
export const carrierLogin: CarrierLogin = native
  ? {
      setDebugMode: isOn => native.setDebugMode(isOn),
      init: (parameters, done) => native.init(parameters, done),
      isInitSuccess: answer => native.isInitSuccess(answer),
      checkVerifyEnable: (flag, answer) => native.checkVerifyEnable(flag, answer),
      setCustomUIWithConfig: (look, views) => native.setCustomUIWithConfig(look, views),
      loginAuth: (flag, timeoutMs, done) => native.loginAuth(flag, timeoutMs, done),
      dismissLoginAuthActivity: () => native.dismissLoginAuthActivity(),
      listen(name, listener) {
        const subscription = DeviceEventEmitter.addListener(name, listener);
        return () => subscription.remove();
      },
    }
  : noCarrierLogin;
