import type {PropsWithChildren} from 'react';
import {addStyleRules} from './addStyleRules.web';

// The toolkit draws a picture as a background, and a browser prints none unless it is told to.
addStyleRules(`
[data-on-paper] { display: none; }
@media print {
  [data-on-paper] { display: block; -webkit-print-color-adjust: exact; print-color-adjust: exact; }
  [data-on-paper] ~ * { display: none !important; }
}`);

export const OnPaper = ({children}: PropsWithChildren) => <div data-on-paper="">{children}</div>;
