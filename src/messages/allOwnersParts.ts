/** What a message shows to its owner alone, in one script: a visitor of a shared chat has no use for it. */
export {PointsChip} from './actions/PointsChip';
export {InquirerReplyButton} from './bubble/InquirerReplyButton';
