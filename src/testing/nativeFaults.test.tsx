import {render, screen} from '@testing-library/react-native';
import {Text, View, type ViewStyle} from 'react-native';
import {nativeFaultsOf} from './nativeFaults';

const count: number = 0;
const styled = (style: object) => <View style={style as ViewStyle} />;

it.each([
  ['"0" stands in a View, outside a Text', <View key="0">{count && <Text>新消息</Text>}</View>],
  ['a View has the style height: "100vh"', styled({height: '100vh', width: '100%'})],
  ['a View has the style whiteSpace: "pre"', styled({whiteSpace: 'pre', touchAction: 'none'})],
  ['a View has the style borderColor: "currentColor"', styled({borderColor: 'currentColor'})],
])('finds that %s', (fault, view) => {
  render(view);
  expect(nativeFaultsOf(screen.toJSON())).toEqual([fault]);
});
