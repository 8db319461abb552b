import type {SimpleNavigateOptions} from './types';

/** Visited routes and the place among them. Changed in place, so a move costs the same however many came before. */
export class RouteHistory {
  index: number;

  constructor(readonly entries: string[] = []) {
    this.index = entries.length - 1;
  }

  record(route: string, {replace, reset}: SimpleNavigateOptions): void {
    if (reset || this.index < 0) this.index = 0;
    else if (!replace) this.index++;
    if (reset || !replace) this.entries.length = this.index;
    this.entries[this.index] = route;
  }

  /** The route before the current one, which becomes the current one. Nothing at the first entry. */
  stepBack(): string | undefined {
    return this.index > 0 ? this.entries[--this.index] : undefined;
  }
}
