import type {QueryParams} from './types';

/** Puts form-encoded query values behind an endpoint that may carry a query already. */
export function withQuery(endpoint: string, params: QueryParams = {}): string {
  const search = new URLSearchParams();
  for (const [key, value] of Object.entries(params)) {
    search.append(key, Array.isArray(value) ? value.join(',') : String(value));
  }
  const query = search.toString();
  if (!query) return endpoint;
  return `${endpoint}${endpoint.includes('?') ? '&' : '?'}${query}`;
}
