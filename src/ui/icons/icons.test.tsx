import {render, screen} from '@testing-library/react-native';
import type {ReactElement} from 'react';
import {View} from 'react-native';
import * as icons from './index';
import type {Icon} from './types';

interface Drawn {
  type: string;
  props: Record<string, unknown>;
  children: (Drawn | string)[] | null;
}

async function draw(icon: ReactElement) {
  await render(icon);
  const shapes: Drawn[] = [];
  const visit = (node: Drawn | string) => {
    if (typeof node === 'string') return;
    shapes.push(node);
    node.children?.forEach(visit);
  };
  visit(screen.toJSON() as unknown as Drawn);
  return shapes;
}

/** The colours of the drawing; names of gradients are left out, since they differ from one drawing to the next. */
async function paintOf(Glyph: Icon, color?: string) {
  const shapes = await draw(<Glyph color={color} />);
  const paint = JSON.stringify(shapes.map(({props}) => [props.fill, props.stroke]));
  return paint.replace(/"brushRef":"[^"]*"/g, '');
}

it.each([
  ['DoubleFishCoin', icons.DoubleFishCoin, 16, [18, 16]],
  ['TripleFishCoin', icons.TripleFishCoin, 14, [16, 14]],
  ['Shape', icons.Shape, undefined, [14, 13]],
  ['FishHook', icons.FishHook, undefined, [22, 19]],
  ['UnlimitedFishCoinShining', icons.UnlimitedFishCoinShining, undefined, [22, 20]],
  ['DeleteLine', icons.DeleteLine, 40, [40, 15]],
  ['PopoverArrow', icons.PopoverArrow, 40, [6, 12]],
  ['LeftReturn', icons.LeftReturn, 32, [32, 32]],
  ['ThinkingFinished', icons.ThinkingFinished, undefined, [20, 20]],
] as const)('%s takes its own box', async (_name, Glyph, size, box) => {
  const [surface] = await draw(<Glyph size={size} />);
  expect([surface?.props.bbWidth, surface?.props.bbHeight].map(Number)).toEqual(box);
});

it('follows the given colour, but for the 15 icons that have their own', async () => {
  const unchanged: string[] = [];
  for (const [name, Glyph] of Object.entries(icons)) {
    if ((await paintOf(Glyph, '#123456')) === (await paintOf(Glyph))) unchanged.push(name);
  }
  expect(unchanged.toSorted()).toEqual(
    (
      'CheckBox CheckBoxChecked DesktopClient DoubleFishCoin ExtraFishCoin FailedIcon InviteGift LeftReturn ' +
      'ModalClose PopoverArrow QrCode Return ThinkingFinished UnlimitedFishCoinShining UserStar'
    ).split(' '),
  );
});

it('takes an empty colour for the usual one where screens pass that', async () => {
  for (const Glyph of [icons.AliPay, icons.WechatPay, icons.DetailList]) {
    expect(await paintOf(Glyph, '')).toBe(await paintOf(Glyph));
  }
});

it('gives each coin masks and gradients of its own, since a web page shares their names', async () => {
  const shapes = await draw(
    <View>
      <icons.DoubleFishCoin />
      <icons.DoubleFishCoin />
      <icons.UnlimitedFishCoinShining />
      <icons.UnlimitedFishCoinShining />
    </View>,
  );
  const names = shapes.filter(({type}) => /Mask|Gradient/.test(type)).map(({props}) => props.name);
  expect(names).toHaveLength(8);
  expect(new Set(names).size).toBe(8);
});
