/** The inbox page leaves the scheme out of many addresses, and only a page in a browser has one to lend. */
export const pageAddress = (address: string): string =>
  address.startsWith('//') ? `https:${address}` : address;
