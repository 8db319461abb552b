/** The same work on a small and a large case. What counts is how much more the large one takes. */
interface Growth {
  what: string;
  unit: string;
  small: number;
  large: number;
  /** The most that the large one may take, as a multiple of the small one. */
  ratioAtMost: number;
}

/** A value with a limit of its own. */
interface Limit {
  what: string;
  unit: string;
  value: number;
  atMost: number;
}

export type Figure = Growth | Limit;

const isGrowth = (figure: Figure): figure is Growth => 'ratioAtMost' in figure;

function write(value: number, unit: string): string {
  const digits = Number.isInteger(value) || value >= 100 ? 0 : value >= 10 ? 1 : 2;
  return `${value.toFixed(digits)}${unit && ` ${unit}`}`;
}

/** A large case that takes next to nothing has not grown, whatever the quotient of two such values says. */
const ratioOf = ({small, large}: Growth): number => (small === large ? 1 : large / small);

export const isMet = (figure: Figure): boolean =>
  isGrowth(figure) ? ratioOf(figure) <= figure.ratioAtMost : figure.value <= figure.atMost;

/** Of three runs, each figure's middle one. */
export async function medianOfThree(measure: () => Promise<Figure[]>): Promise<Figure[]> {
  const runs = [await measure(), await measure(), await measure()];
  const sizeOf = (figure: Figure) => (isGrowth(figure) ? ratioOf(figure) : figure.value);
  return runs[0]!.map(
    (_, place) => runs.map(run => run[place]!).toSorted((one, other) => sizeOf(one) - sizeOf(other))[1]!,
  );
}

const HEADINGS = ['', 'small', 'large', 'ratio', 'target', ''];

const cellsOf = (figure: Figure): string[] => [
  figure.what,
  ...(isGrowth(figure)
    ? [
        write(figure.small, figure.unit),
        write(figure.large, figure.unit),
        `×${ratioOf(figure).toFixed(2)}`,
        `≤ ×${figure.ratioAtMost}`,
      ]
    : ['', write(figure.value, figure.unit), '', `≤ ${write(figure.atMost, figure.unit)}`]),
  isMet(figure) ? 'ok' : 'NOT MET',
];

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
