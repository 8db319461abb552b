/** A screen's handle that leads nowhere and notes what it was asked. */
export const navigation = {
  navigate: jest.fn(),
  goBack: jest.fn(),
  canGoBack: jest.fn(() => true),
  reset: jest.fn(),
  addListener: jest.fn(() => () => undefined),
};
