export {noCarrierLogin as carrierLogin} from './noCarrierLogin';
