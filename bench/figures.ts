/** The same work on a small and a large case. What counts is how much more the large one takes. */
interface Growth {
  what: string;
  unit: string;
  small: number;
  large: number;
  /** The most that the large one may take, as a multiple of the small one. */
  ratioAtMost: number;
}

/** What the app takes beside a plain page that does the same, both measured in one run. */
interface Rivalry {
  what: string;
  unit: string;
  rival: number;
  value: number;
  /** The most that the app may take, as a multiple of its rival. */
  ratioAtMost: number;
}

/** A value with a limit of its own. */
interface Limit {
  what: string;
  unit: string;
  value: number;
  atMost: number;
}

export type Figure = (Growth | Rivalry | Limit) & {
  /** How far the runs of one and the same build lay apart, as a ratio or in the figure's unit. */
  spread?: number;
};

/** What the value is compared with, if it is. */
const baseOf = (figure: Figure): number | undefined =>
  'small' in figure ? figure.small : 'rival' in figure ? figure.rival : undefined;

const valueOf = (figure: Figure): number => ('large' in figure ? figure.large : figure.value);

const limitOf = (figure: Figure): number => ('atMost' in figure ? figure.atMost : figure.ratioAtMost);

/** What the limit holds for: a ratio or the value itself. */
function sizeOf(figure: Figure): number {
  const [base, value] = [baseOf(figure), valueOf(figure)];
  if (base === undefined) return value;
  // A case that takes next to nothing has not grown, whatever the quotient of two such values says.
  return base === value ? 1 : value / base;
}

type Verdict = 'ok' | 'within the noise' | 'NOT MET';

function judge(figure: Figure): Verdict {
  const missedBy = sizeOf(figure) - limitOf(figure);
  if (missedBy <= 0) return 'ok';
  return missedBy < (figure.spread ?? 0) ? 'within the noise' : 'NOT MET';
}

export const isMissed = (figure: Figure): boolean => judge(figure) === 'NOT MET';

/** Of three runs, each figure's middle one. */
export async function medianOfThree(measure: () => Promise<Figure[]>): Promise<Figure[]> {
  const runs = [await measure(), await measure(), await measure()];
  return runs[0]!.map((_, place) => {
    const sorted = runs.map(run => run[place]!).toSorted((one, other) => sizeOf(one) - sizeOf(other));
    return {...sorted[1]!, spread: sizeOf(sorted[2]!) - sizeOf(sorted[0]!)};
  });
}

function write(value: number, unit: string): string {
  const digits = Number.isInteger(value) || value >= 100 ? 0 : value >= 10 ? 1 : 2;
  return `${value.toFixed(digits)}${unit && ` ${unit}`}`;
}

const HEADINGS = ['', 'against', 'value', 'ratio', 'target', 'spread', ''];

function cellsOf(figure: Figure): string[] {
  const base = baseOf(figure);
  const isRatio = base !== undefined;
  const writeSize = (size: number) => (isRatio ? `×${size.toFixed(2)}` : write(size, figure.unit));
  return [
    figure.what,
    isRatio ? write(base, figure.unit) : '',
    write(valueOf(figure), figure.unit),
    isRatio ? writeSize(sizeOf(figure)) : '',
    `≤ ${isRatio ? `×${limitOf(figure)}` : writeSize(limitOf(figure))}`,
    figure.spread === undefined ? '' : writeSize(figure.spread),
    judge(figure),
  ];
}

/** Writes the figures as a table. */
export function printFigures(figures: readonly Figure[]): void {
  const rows = [HEADINGS, ...figures.map(cellsOf)];
  const widths = HEADINGS.map((_, column) => Math.max(...rows.map(row => row[column]?.length ?? 0)));
  for (const row of rows) {
    const cells = row.map((cell, column) => {
      const width = widths[column] ?? 0;
      return column === 0 || column === row.length - 1 ? cell.padEnd(width) : cell.padStart(width);
    });
    console.log(cells.join('  ').trimEnd());
  }
}
