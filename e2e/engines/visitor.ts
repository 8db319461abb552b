export interface Size {
  width: number;
  height: number;
}

/** A browser of any engine, as far as a walk on the main roads needs it. What is to be found on the page is asked of the page. */
export interface Visitor {
  goTo(url: string): Promise<void>;
  /** Runs a function in the page, which sees nothing of what stands around it here. It may run twice. */
  ask<Answer, Parameters extends unknown[]>(
    question: (...parameters: Parameters) => Answer,
    ...parameters: Parameters
  ): Promise<Answer>;
  /** Lets go at another place if one is named. */
  press(x: number, y: number, toX?: number): Promise<void>;
  type(text: string): Promise<void>;
  key(name: keyof typeof KEYS): Promise<void>;
  wheel(x: number, y: number, steps: number): Promise<void>;
  picture(): Promise<Buffer>;
  close(): Promise<void>;
}

/** The keys' names, and what the WebDriver protocol calls them. */
export const KEYS = {
  Enter: '\uE007',
  Escape: '\uE00C',
  PageUp: '\uE00E',
  PageDown: '\uE00F',
  End: '\uE010',
  Home: '\uE011',
} as const;

/** What the fingers do, as both forms of the protocol want it told. */
export const keyActions = (keys: readonly string[]) => [
  {
    type: 'key',
    id: 'keys',
    actions: keys.flatMap(value => [
      {type: 'keyDown', value},
      {type: 'keyUp', value},
    ]),
  },
];

export const pressActions = (x: number, y: number, toX = x) => [
  {
    type: 'pointer',
    id: 'mouse',
    parameters: {pointerType: 'mouse'},
    actions: [
      {type: 'pointerMove', x: Math.round(x), y: Math.round(y)},
      {type: 'pointerDown', button: 0},
      ...(toX === x ? [] : [0.25, 0.5, 0.75, 1]).map(part => ({
        type: 'pointerMove',
        x: Math.round(x + part * (toX - x)),
        y: Math.round(y),
        duration: 100,
      })),
      {type: 'pointerUp', button: 0},
    ],
  },
];
