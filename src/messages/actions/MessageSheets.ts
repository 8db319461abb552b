export {AllSheets as MessageSheets} from './AllSheets';

/** Only a browser has to fetch them. */
export const preloadMessageSheets = (): void => {};
