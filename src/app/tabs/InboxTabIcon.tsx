import {View} from 'react-native';
import {InboxMark} from '@/inquiries/list/InboxMark';
import {AliTmTabIcon} from './TabIcons';

export function InboxTabIcon({focused}: {focused: boolean}) {
  return (
    <View>
      <AliTmTabIcon focused={focused} />
      <InboxMark />
    </View>
  );
}
