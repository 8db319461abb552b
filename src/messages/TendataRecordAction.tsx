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
  const {importer: importers, exporter: exporters} = useMemo(() => readTables(record), [record]);

  const [pages, setPages] = useState(FIRST_PAGES);
  const counts = `${importers.length} ${exporters.length}`;
  const [pagedCounts, setPagedCounts] = useState(counts);
  if (counts !== pagedCounts) {
    setPagedCounts(counts);
    setPages(FIRST_PAGES);
  }

  if (importers.length + exporters.length === 0) return null;
  return (
    <View style={styles.tables}>
      <TendataTableSection
        Colors={Colors}
        role="importer"
        title={titleOf('importer', owner)}
        items={importers}
        page={pages.importer}
        setPage={importer => setPages({...pages, importer})}
      />
      <TendataTableSection
        Colors={Colors}
        role="exporter"
        title={titleOf('exporter', owner)}
        items={exporters}
        page={pages.exporter}
        setPage={exporter => setPages({...pages, exporter})}
      />
    </View>
  );
});

const styles = StyleSheet.create({tables: {alignSelf: 'stretch', gap: 14}});
