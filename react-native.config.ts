import {PUSH_KEY, PUSH_PACKAGES} from './plugins/pushServices.ts';

const NOT_LINKED = {platforms: {android: null, ios: null}};

export default {
  dependencies: Object.fromEntries(PUSH_KEY ? [] : PUSH_PACKAGES.map(name => [name, NOT_LINKED])),
};
