import {takeStepOnPage, watchStepsOnPage} from '@/device/input/systemBack';
import {currentEntry, stateOfMove} from './pageEntry';
import {hasHostingPage, isHashMode} from './pagePath';
import type {RouteParams, SimpleNavigateOptions, SimpleNavigationAdapter} from './types';

/** A step that has not come by now never will: there was no entry to go to. */
const STEP_LIMIT_MS = 500;

/** What the browser's and the desktop shell's adapter share: the hosting page's address and history. */
export abstract class PageAdapter implements SimpleNavigationAdapter {
  /** These two answer only where there is no hosting page. */
  protected currentRoute = '';
  protected currentParams: RouteParams = {};

  private readonly watchers = new Set<() => void>();
  private isRaisingEvent = false;
  /** Set while the browser is on its way to another entry, which would undo any move made meanwhile. */
  private heldMoves: (() => void)[] | null = null;
  private stepTimer?: ReturnType<typeof setTimeout>;
  private here?: ReturnType<typeof currentEntry>;

  constructor(private readonly logTag: string) {}

  protected abstract pathAddressOf(target: string): string;
  protected abstract fragmentOf(target: string): string;
  abstract getCurrentRoute(): string;
  abstract isCurrentRoute(route: string): boolean;

  parseQueryParams(query = ''): RouteParams {
    return Object.fromEntries(new URLSearchParams(query));
  }

  navigate(target: string, options: SimpleNavigateOptions = {}): void {
    if (!hasHostingPage()) return console.warn(`${this.logTag} Window对象不可用`);
    if (this.heldMoves) return void this.heldMoves.push(() => this.navigate(target, options));

    this.currentRoute = target;
    this.currentParams = options.params ?? {};
    const address = isHashMode() ? `#${this.fragmentOf(target)}` : this.pathAddressOf(target);
    const staysInEntry = options.replace || (!options.isStep && address === window.location.hash);
    const state = stateOfMove(options.params, staysInEntry);
    const takesPlace = staysInEntry || currentEntry().isSpare;
    window.history[takesPlace ? 'replaceState' : 'pushState'](state, '', address);
    this.here = currentEntry();

    this.isRaisingEvent = true;
    window.dispatchEvent(new Event('popstate'));
    this.isRaisingEvent = false;
  }

  goBack(): void {
    if (!hasHostingPage()) return;
    if (this.heldMoves) return void this.heldMoves.push(() => this.canGoBack() && this.goBack());
    this.holdMoves();
    window.addEventListener('popstate', this.followPage);
    window.history.back();
  }

  canGoBack(): boolean {
    if (!hasHostingPage()) return false;
    // The history's own length also counts entries ahead and those of other sites.
    return currentEntry().behind !== undefined;
  }

  getCurrentParams(): RouteParams {
    return hasHostingPage() ? this.parseQueryParams(window.location.search) : this.currentParams;
  }

  watchOutsideMoves(listener: () => void): () => void {
    this.watchers.add(listener);
    if (hasHostingPage()) {
      this.here = currentEntry();
      window.addEventListener('popstate', this.followPage);
      watchStepsOnPage(this.offerEntry);
    }
    return () => void this.watchers.delete(listener);
  }

  private holdMoves(): void {
    this.heldMoves = [];
    this.stepTimer = setTimeout(this.followPage, STEP_LIMIT_MS);
  }

  /**
   * On the page by which the site was entered, the back button would leave it in place of closing what lies there.
   * So the page gets a second entry, which the next move takes.
   */
  private readonly offerEntry = (): void => {
    if (this.heldMoves) return void this.heldMoves.push(this.offerEntry);
    const {behind, isSpare} = currentEntry();
    if (behind !== undefined || isSpare) return;
    window.history.pushState({...window.history.state, isSpare: true}, '', window.location.href);
    this.here = currentEntry();
  };

  private readonly followPage = (): void => {
    if (this.isRaisingEvent) return;
    const {entry, isSpare} = currentEntry();
    const leavesSpare = this.here?.isSpare && !isSpare && entry === this.here.entry;
    const isUsersBack = !this.heldMoves && (leavesSpare || entry === this.here?.behind);
    if (isUsersBack) {
      this.holdMoves();
      if (takeStepOnPage()) return window.history.forward();
      if (leavesSpare) return window.history.back();
    }
    clearTimeout(this.stepTimer);
    this.here = currentEntry();
    const moves = this.heldMoves ?? [];
    this.heldMoves = null;
    for (const move of moves) move();
    for (const watcher of this.watchers) watcher();
  };
}
