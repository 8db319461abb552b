import {buildExternalOpenCandidates} from './externalOpen';
import {buildWechatGuideArrow} from './guideArrow';

const QQ_BROWSER = 'mttbrowser://url=HTTP%3A%2F%2Fa.cn%2Fdownload%3Fb%3D1';
const intent = (app: string) => `intent://a.cn/download?b=1#Intent;scheme=https;package=${app};end`;

it.each([
  [{isAndroid: true, isIos: true}, [intent('com.android.chrome'), intent('com.tencent.mtt'), QQ_BROWSER]],
  [
    {isAndroid: false, isIos: true},
    ['googlechrome://a.cn/download?b=1', QQ_BROWSER, 'x-web-search://?HTTP%3A%2F%2Fa.cn%2Fdownload%3Fb%3D1'],
  ],
  [{isAndroid: false, isIos: false}, []],
])('knows the ways out for %j', (device, candidates) => {
  expect(buildExternalOpenCandidates('HTTP://a.cn/download?b=1', device)).toEqual(candidates);
});

it('points at the menu of a window 375 wide', () => {
  expect(buildWechatGuideArrow(375)).toMatchObject({
    dashedPath: 'M 255 96 L 255 80 A 8 8 0 0 1 263 72 L 341 72 A 8 8 0 0 0 349 64 L 349 56',
    arrowHeadPath: 'M 349 48 L 343 56 L 355 56 Z',
  });
});
