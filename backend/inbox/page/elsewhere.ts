// An empty page without a way back.
export {installControls as start} from './controls.ts';
