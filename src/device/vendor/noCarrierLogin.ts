import type {CarrierLogin} from './carrierLogin.types';

/** Answers for phones and browsers without the service: the start ends at once, and it is not available. */
export const noCarrierLogin: CarrierLogin = {
  setDebugMode: () => {},
  init: (_parameters, done) => done(),
  isInitSuccess: answer => answer({enable: false}),
  checkVerifyEnable: (_flag, answer) => answer({enable: false}),
  setCustomUIWithConfig: () => {},
  loginAuth: () => {},
  dismissLoginAuthActivity: () => {},
  listen: () => () => {},
};
