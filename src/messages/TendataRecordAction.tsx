import {memo, useMemo, useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {normalizeTendataRecord} from '@/state/chat/actions/streamedRecords';
import type {TendataRecord, TendataRole} from '@/state/chat/types';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {TendataTableSection} from './trade/TendataTableSection';

export interface TendataRecordActionProps {
  /** As the server sends them; what is no list counts as an empty one. */
  record?: unknown;
}

const FIRST_PAGES: Record<TendataRole, number> = {importer: 1, exporter: 1};

/** Customs records of a company's purchases and exports, as two tables. */
export const TendataRecordAction = memo(function TendataRecordAction({record}: TendataRecordActionProps) {
  const {Colors} = useThemeContext();
  const {importers, exporters} = useMemo(() => {
    const rows = (Array.isArray(record) ? record : [])
      .map(normalizeTendataRecord)
      .filter((row): row is TendataRecord => row !== null);
    return {
      importers: rows.filter(({role}) => role === 'importer'),
      exporters: rows.filter(({role}) => role === 'exporter'),
    };
  }, [record]);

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
        title="采购数据"
        role="importer"
        items={importers}
        page={pages.importer}
        setPage={importer => setPages({...pages, importer})}
      />
      <TendataTableSection
        Colors={Colors}
        title="出口数据"
        role="exporter"
        items={exporters}
        page={pages.exporter}
        setPage={exporter => setPages({...pages, exporter})}
      />
    </View>
  );
});

const styles = StyleSheet.create({tables: {alignSelf: 'stretch', gap: 14}});
