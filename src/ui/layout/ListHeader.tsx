import Search from 'lucide-react-native/icons/search';
import type {ComponentProps, ReactNode} from 'react';
import {StyleSheet} from 'react-native';
import {useThemeContext} from '../ColorThemeProvider';
import {IconButton} from '../controls/IconButton';
import {SearchRow} from '../controls/SearchRow';
import {ms} from '../tokens';
import {GeneralMobileHeader, TAB_HEADER_HEIGHT} from './GeneralMobileHeader';

export interface ListSearch {
  /** Undefined while nothing is searched for. */
  query: string | undefined;
  onSearch: (query: string | undefined) => void;
}

interface ListHeaderProps extends ListSearch, Omit<ComponentProps<typeof SearchRow>, 'query'> {
  title: string;
  leftActions?: ReactNode;
  rightActions?: ReactNode;
}

/** Above a tab's list: its title and buttons, or in their place the search that a `SearchButton` begins. */
export function ListHeader({query, onSearch, label, placeholder, ...titled}: ListHeaderProps) {
  if (query === undefined) {
    return (
      <GeneralMobileHeader
        {...titled}
        titleStyle={styles.title}
        showBackButton={false}
        minHeight={TAB_HEADER_HEIGHT}
      />
    );
  }
  return (
    <GeneralMobileHeader
      minHeight={TAB_HEADER_HEIGHT}
      customContent={<SearchRow query={query} onSearch={onSearch} label={label} placeholder={placeholder} />}
    />
  );
}

export function SearchButton({onSearch}: Pick<ListSearch, 'onSearch'>) {
  const {Colors} = useThemeContext();
  return (
    <IconButton aria-label="搜索" onPress={() => onSearch('')}>
      <Search size={ms(22)} color={Colors.TEXT_1} />
    </IconButton>
  );
}

const styles = StyleSheet.create({title: {fontWeight: 'bold'}});
