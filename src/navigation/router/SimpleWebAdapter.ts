import {PageAdapter} from './PageAdapter';
import {
  getRawPathFromWindow,
  hasHostingPage,
  normalizeWebRoutePath,
  withLeadingSlash,
  withoutDrivePrefix,
} from './pagePath';

/** Carried from address to address: the dialog that was asked for, and the code of an invitation link. */
const PRESERVED_NAMES = ['modal', 'sId'];

const queryOf = (address: string) => new URLSearchParams(address.split('?')[1]);

function addressOf(target: string, query: URLSearchParams): string {
  const path = withLeadingSlash(target.split('?')[0] ?? '');
  const text = query.toString();
  return text ? `${path}?${text}` : path;
}

function setAll(query: URLSearchParams, pairs: Iterable<[string, string]>): void {
  for (const [name, value] of pairs) query.set(name, value);
}

/** Writes routes into a browser's address. */
export class SimpleWebAdapter extends PageAdapter {
  constructor() {
    super('[SimpleWebAdapter]');
  }

  getPathFromWindow(): string {
    return getRawPathFromWindow();
  }

  getQueryValueFromSearchOrHash(name: string): string | null {
    const {search, hash} = window.location;
    return new URLSearchParams(search).get(name) || queryOf(hash).get(name);
  }

  getPreservedQueryEntries(): [string, string][] {
    return PRESERVED_NAMES.flatMap(name => {
      const value = this.getQueryValueFromSearchOrHash(name);
      return value ? [[name, value] as [string, string]] : [];
    });
  }

  buildHistoryUrlWithPreservedModal(target: string): string {
    const query = new URLSearchParams(window.location.search);
    setAll(query, queryOf(target));
    this.addPreservedPairs(query);
    return addressOf(target.replace(/#.*/s, ''), query);
  }

  buildHashUrlWithPreservedModal(target: string): string {
    const query = new URLSearchParams();
    setAll(query, queryOf(window.location.hash));
    this.addPreservedPairs(query);
    setAll(query, queryOf(target));
    return addressOf(target, query);
  }

  getCurrentRoute(): string {
    return normalizeWebRoutePath(hasHostingPage() ? this.getPathFromWindow() : this.currentRoute);
  }

  isCurrentRoute(route: string): boolean {
    return this.getCurrentRoute() === normalizeWebRoutePath(route);
  }

  protected pathAddressOf(target: string): string {
    return this.buildHistoryUrlWithPreservedModal(target);
  }

  protected fragmentOf(target: string): string {
    const route = withoutDrivePrefix(target);
    if (route !== target) console.warn('[SimpleWebAdapter] 检测到路由包含盘符，自动清理:', target);
    return this.buildHashUrlWithPreservedModal(route);
  }

  private addPreservedPairs(query: URLSearchParams): void {
    setAll(
      query,
      this.getPreservedQueryEntries().filter(([name]) => !query.has(name)),
    );
  }
}

export const createSimpleWebAdapter = (): SimpleWebAdapter => new SimpleWebAdapter();
