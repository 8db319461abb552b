/** The fragment may be a route with a query of its own: "#/chat?sId=…". */
function splitFragment(hash: string): [route: string, query: URLSearchParams] {
  const mark = hash.indexOf('?');
  return mark < 0
    ? [hash, new URLSearchParams()]
    : [hash.slice(0, mark), new URLSearchParams(hash.slice(mark))];
}

/** A value of the page's query, else of the fragment's; empty when neither has it. */
export const readPageQuery = (name: string): string =>
  new URLSearchParams(location.search).get(name) || splitFragment(location.hash)[1].get(name) || '';

/** Takes a value out of both, without a new entry in the history. */
export function removePageQuery(name: string): void {
  const address = new URL(location.href);
  address.searchParams.delete(name);
  const [route, query] = splitFragment(address.hash);
  query.delete(name);
  const rest = query.toString();
  address.hash = rest ? `${route}?${rest}` : route;
  history.replaceState(history.state, '', address);
}
