import {View} from 'react-native';
import {lazyComponent} from '@/ui/lazyComponent';
import {RetryUnseen} from '@/ui/states/RetryUnseen';

const load = () => import('./allOwnersParts');

export const PointsChip = lazyComponent(async () => (await load()).PointsChip, {
  Waiting: () => null,
  Failure: RetryUnseen,
});

/** Its place is kept, so that nothing moves when it comes. */
export const InquirerReplyButton = lazyComponent(async () => (await load()).InquirerReplyButton, {
  Waiting: () => <View style={REPLY_BUTTON_PLACE} />,
  Failure: RetryUnseen,
});
const REPLY_BUTTON_PLACE = {height: 44};
