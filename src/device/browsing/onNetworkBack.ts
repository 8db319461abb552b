/** Tells that a browser has a network again. The phone's app needs none for its own parts. */
export const onNetworkBack =
  (_listener: () => void): (() => void) =>
  () => {};
