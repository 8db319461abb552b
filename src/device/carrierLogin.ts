import {requireOptionalNativeModule} from 'expo';
import type {CarrierLogin, CarrierLoginEvents} from './carrierLogin.types';
import {noCarrierLogin} from './noCarrierLogin';

interface NativeCarrierLogin extends Omit<CarrierLogin, 'listen'> {
  addListener<Name extends keyof CarrierLoginEvents>(
    name: Name,
    listener: (event: CarrierLoginEvents[Name]) => void,
  ): {remove: () => void};
}

const native = requireOptionalNativeModule<NativeCarrierLogin>('CarrierLogin');

/** The carrier's one-tap login, or one that is never available when the app was built without the service. */
export const carrierLogin: CarrierLogin = native
  ? Object.assign(Object.create(native) as NativeCarrierLogin, {
      listen: <Name extends keyof CarrierLoginEvents>(
        name: Name,
        listener: (event: CarrierLoginEvents[Name]) => void,
      ) => {
        const subscription = native.addListener(name, listener);
        return () => subscription.remove();
      },
    })
  : noCarrierLogin;
