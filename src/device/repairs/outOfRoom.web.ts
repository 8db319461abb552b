import type {ViewProps} from 'react-native';
import {addStyleRules} from '../views/addStyleRules.web';

// Tab would stop at a link that nobody sees.
addStyleRules(`
[data-room="96"] { container-type: inline-size; }
@container (max-width: 95.9px) { [data-room="96"] > * { visibility: hidden; } }`);

export const OUT_OF_ROOM = {dataSet: {room: '96'}} as ViewProps;
