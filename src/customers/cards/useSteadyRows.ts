import {useState} from 'react';
import type {ProspectCompany} from '@/state/customers/types';

/** The rows as they lay before, with the new ones behind them. */
function keepPlaces(before: ProspectCompany[], rows: ProspectCompany[]): ProspectCompany[] {
  const left = new Map(rows.map(row => [row.id, row]));
  const kept = before.flatMap(({id}) => left.get(id) ?? []);
  for (const {id} of kept) left.delete(id);
  return [...kept, ...left.values()];
}

/**
 * While the user ticks companies, those that come go to the end of the list: in their own places they would push the
 * one that he is about to press from under his finger. Another `question` is answered in its own order.
 */
export function useSteadyRows(
  rows: ProspectCompany[],
  isSteady: boolean,
  question: string,
): ProspectCompany[] {
  const [last, setLast] = useState({rows, isSteady, question, shown: rows});
  if (last.rows === rows && last.isSteady === isSteady && last.question === question) return last.shown;
  const shown = isSteady && last.question === question ? keepPlaces(last.shown, rows) : rows;
  setLast({rows, isSteady, question, shown});
  return shown;
}
