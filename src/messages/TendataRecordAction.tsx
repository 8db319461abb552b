import {memo, useMemo, useState} from 'react';
import {StyleSheet, View} from 'react-native';
import type {TendataRole} from '@/state/chat/types';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {TendataTableSection} from './trade/TendataTableSection';
import {readTables, titleOf} from './trade/tradeTables';

export interface TendataRecordActionProps {
  /** As the server sends them; what is no list counts as an empty one. */
  record?: unknown;
  /** The company that the records are about, where nothing around them names it. */
  owner?: string;
}

const FIRST_PAGES: Record<TendataRole, number> = {importer: 1, exporter: 1};

/** Customs records of a company's purchases and exports, as two tables. */
export const TendataRecordAction = memo(function TendataRecordAction({
  record,
  owner,
}: TendataRecordActionProps) {
  const {Colors} = useThemeContext();
  const tables = useMemo(() => readTables(record), [record]);

  const [pages, setPages] = useState(FIRST_PAGES);
  const counts = `${tables.importer.length} ${tables.exporter.length}`;
  const [pagedCounts, setPagedCounts] = useState(counts);
  if (counts !== pagedCounts) {
    setPagedCounts(counts);
    setPages(FIRST_PAGES);
  }

  if (tables.importer.length + tables.exporter.length === 0) return null;
  return (
    <View style={styles.tables}>
      {(['importer', 'exporter'] as const).map(role => (
        <TendataTableSection
          key={role}
          Colors={Colors}
          role={role}
          title={titleOf(role, owner)}
          items={tables[role]}
          page={pages[role]}
          setPage={page => setPages({...pages, [role]: page})}
        />
      ))}
    </View>
  );
});

const styles = StyleSheet.create({tables: {alignSelf: 'stretch', gap: 14}});
