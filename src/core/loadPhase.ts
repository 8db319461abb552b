/**
 * What is known of a list or record that a screen shows. Its store keeps it beside the rows and writes it
 * together with them when a load has ended.
 */
export type LoadPhase = 'unread' | 'read' | 'failed';

/** Rows that were read once stay known when a later load fails. Only another search or filter makes them unread. */
export const phaseAfterFailure = (before: LoadPhase): LoadPhase => (before === 'read' ? 'read' : 'failed');
