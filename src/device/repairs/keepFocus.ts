import type {ViewProps} from 'react-native';

/** Properties of a surface whose press leaves the focus where it is. On the phone every press does. */
export const keepFocus: ViewProps = {};
