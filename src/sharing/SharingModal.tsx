import {useEffect, useState} from 'react';
import {FlatList, StyleSheet, View} from 'react-native';
import type {SharingGroup} from '@/api/sharing';
import {copyTextCrossPlatform} from '@/core/clipboard';
import {useToast} from '@/core/toast';
import {tellMoment} from '@/state/freshness/freshness';
import {useShown} from '@/state/freshness/useShown';
import {shareAddress} from '@/state/sharing/shareAddress';
import {useSharingContext} from '@/state/sharing/SharingContext';
import {DialogTitle} from '@/ui/layers/DialogTitle';
import {GeneralModal} from '@/ui/layers/GeneralModal';
import {MobileWebView} from '@/ui/layers/MobileWebView';
import {openAndTell} from '@/ui/openAndTell';
import {useResponsive} from '@/ui/responsive';
import {EmptyState} from '@/ui/states/EmptyState';
import {useIsCompact} from '@/ui/useIsCompact';
import {DeleteLinkDialog} from './DeleteLinkDialog';
import {ShareLinkRow} from './ShareLinkRow';

interface SharingModalProps {
  isOpen: boolean;
  onClose: () => void;
}

const keyOf = ({id}: SharingGroup) => `sharing-group-${id}`;

/** The user's share links: to be looked at, copied and taken back. */
export function SharingModal({isOpen, onClose}: SharingModalProps) {
  const isSheet = useIsCompact();
  useEffect(() => {
    if (isOpen) tellMoment('shareLinksOpened');
  }, [isOpen]);
  return (
    <GeneralModal
      visible={isOpen}
      onClose={onClose}
      label="我共享的链接"
      showButton={false}
      disableContentTouchDismiss
      {...(isSheet ? {fromBottom: true, height: '60%'} : {width: 650})}
      formContent={<ShareLinks isSheet={isSheet} onClose={onClose} />}
    />
  );
}

function ShareLinks({isSheet, onClose}: {isSheet: boolean; onClose: () => void}) {
  useShown('shareLinks');
  const isMobile = useResponsive(screen => screen.isMobile);
  const {showSuccess, showError} = useToast();
  const groups = useSharingContext(sharing => sharing.groups);
  const phase = useSharingContext(sharing => sharing.groupsPhase);
  const refreshGroups = useSharingContext(sharing => sharing.refreshGroups);
  const state = <EmptyState phase={phase} text="暂无共享链接" onRetry={refreshGroups} />;
  const [deletedLink, setDeletedLink] = useState<SharingGroup>();
  const [openPage, setOpenPage] = useState<string>();

  const withAddress = (use: (address: string) => unknown) => (link: SharingGroup) => {
    const address = shareAddress(link.meta.hash);
    if (address) void use(address);
    else showError('分享链接无效');
  };
  const openLink = withAddress(address => (isMobile ? setOpenPage(address) : openAndTell(address)));
  const copyLink = withAddress(async address => {
    const isCopied = await copyTextCrossPlatform(address).catch(() => false);
    if (isCopied) showSuccess('分享链接已复制');
    else showError('复制失败');
  });

  return (
    <View style={[styles.column, isSheet && styles.filling]}>
      <DialogTitle isLarge onClose={onClose}>
        我共享的链接
      </DialogTitle>
      <FlatList
        data={groups}
        keyExtractor={keyOf}
        renderItem={({item}) => (
          <ShareLinkRow
            link={item}
            isWide={!isSheet}
            onOpen={openLink}
            onCopy={copyLink}
            onDelete={setDeletedLink}
          />
        )}
        showsVerticalScrollIndicator={false}
        style={isSheet ? styles.filling : styles.listInCard}
        contentContainerStyle={styles.rows}
        ListEmptyComponent={state}
        ListFooterComponent={groups.length > 0 && phase !== 'read' ? state : undefined}
      />
      {/* Inside the list's own layer: a second one beside it would not open everywhere. */}
      <DeleteLinkDialog link={deletedLink} onClose={() => setDeletedLink(undefined)} />
      <MobileWebView
        visible={openPage !== undefined}
        onClose={() => setOpenPage(undefined)}
        url={openPage ?? ''}
        title="共享链接"
      />
    </View>
  );
}

const styles = StyleSheet.create({
  column: {gap: 8},
  filling: {flex: 1},
  listInCard: {minHeight: 250, maxHeight: 450},
  rows: {flexGrow: 1},
});
