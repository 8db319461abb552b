import ChevronRight from 'lucide-react-native/icons/chevron-right';
import {memo, useCallback, useEffect, useEffectEvent, useState} from 'react';
import {FlatList, StyleSheet, Text, View, type StyleProp, type ViewStyle} from 'react-native';
import {formatUtcToLocal} from '@/core/time';
import {MarkdownComponents} from '@/markdown/MarkdownComponents';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import type {AppVersionItem} from '@/state/workspace/types';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {EmptyState} from '@/ui/states/EmptyState';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {palette} from '@/ui/tokens';

const keyOf = ({id, version}: AppVersionItem) => String(id ?? version);

export interface OpenReleases {
  keys: readonly string[];
  toggle: (key: string) => void;
}

/** Which releases show their notes. Held by whoever should remember it. */
export function useOpenReleases(): OpenReleases {
  const [keys, setKeys] = useState<readonly string[]>([]);
  const toggle = useCallback(
    (key: string) =>
      setKeys(open => (open.includes(key) ? open.filter(other => other !== key) : [...open, key])),
    [],
  );
  return {keys, toggle};
}

/** The app's releases, newest first; each opens to its notes. */
export function ReleaseList({open, contentStyle}: {open: OpenReleases; contentStyle: StyleProp<ViewStyle>}) {
  const releases = useNavigationContext(workspace => workspace.versionList);
  const phase = useNavigationContext(workspace => workspace.versionsPhase);
  const refreshVersions = useNavigationContext(workspace => workspace.refreshVersions);
  const readAgain = useEffectEvent(() => phase === 'failed' && void refreshVersions());
  useEffect(() => void readAgain(), []);
  return (
    <FlatList
      data={releases}
      keyExtractor={keyOf}
      renderItem={({item}) => (
        <ReleaseCard release={item} isOpen={open.keys.includes(keyOf(item))} onToggle={open.toggle} />
      )}
      initialNumToRender={12}
      windowSize={7}
      contentContainerStyle={[contentStyle, styles.list]}
      ListEmptyComponent={<EmptyState phase={phase} text="暂无版本信息" onRetry={refreshVersions} />}
    />
  );
}

interface ReleaseCardProps {
  release: AppVersionItem;
  isOpen: boolean;
  onToggle: (key: string) => void;
}

const ReleaseCard = memo(function ReleaseCard({release, isOpen, onToggle}: ReleaseCardProps) {
  const {Colors} = useThemeContext();
  const {version, created_at, changelog} = release;
  return (
    <View style={[styles.card, {borderColor: Colors.BORDER_1}]}>
      <GeneralPressable aria-expanded={isOpen} onPress={() => onToggle(keyOf(release))} style={styles.header}>
        <View style={styles.names}>
          <Text style={[styles.version, {color: Colors.TEXT_1}]}>{`版本 ${version}`}</Text>
          {!!created_at && (
            <Text style={[styles.date, {color: Colors.TEXT_2}]}>
              {formatUtcToLocal(created_at, 'yyyy-mm-dd')}
            </Text>
          )}
        </View>
        <View style={isOpen && styles.turned}>
          <ChevronRight size={18} color={Colors.TEXT_3} />
        </View>
      </GeneralPressable>
      {isOpen && !!changelog && (
        <View style={[styles.notes, {borderColor: Colors.BORDER_1}]}>
          <MarkdownComponents content={changelog} isVerySmallScreen={false} />
        </View>
      )}
    </View>
  );
});

const styles = StyleSheet.create({
  list: {flexGrow: 1, gap: 0},
  card: {
    marginBottom: 12,
    borderWidth: 1,
    borderRadius: 12,
    backgroundColor: palette.bg_1,
    overflow: 'hidden',
  },
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: 16,
    paddingVertical: 12,
    outlineOffset: -3,
  },
  names: {flex: 1, minHeight: 32, justifyContent: 'center', gap: 2},
  version: {fontSize: 16, lineHeight: 22, fontWeight: '600'},
  date: {fontSize: 12, lineHeight: 18},
  turned: {transform: [{rotate: '90deg'}]},
  notes: {borderTopWidth: 1, paddingHorizontal: 16, paddingVertical: 8},
});
