import type {TextProps} from 'react-native';
import {addStyleRules} from './addStyleRules.web';

addStyleRules('[data-lines="even"] { text-wrap-style: balance; }');

export const EVEN_LINES = {dataSet: {lines: 'even'}} as TextProps;
