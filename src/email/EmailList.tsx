import {useCallback, useEffect, useRef, useState} from 'react';
import {StyleSheet, View} from 'react-native';
import type {EmailMessage} from '@/api/email';
import {ROUTES} from '@/core/constants';
import {BottomBar} from '@/navigation/BottomBar';
import {MOBILE_ROUTES} from '@/navigation/mobileRoutes';
import {useEmailContext} from '@/state/email/EmailProvider';
import {shownRefusal} from '@/state/email/pages';
import {useShown} from '@/state/freshness/useShown';
import {useTabBarRoom} from '@/ui/layout/useTabBarRoom';
import {OfflineLine} from '@/ui/states/OfflineLine';
import {palette} from '@/ui/tokens';
import {AccountDrawer} from './list/AccountDrawer';
import {FolderDrawer} from './list/FolderDrawer';
import {FolderMails} from './list/FolderMails';
import {FolderStrip} from './list/FolderStrip';
import {MailListHeader} from './list/MailListHeader';
import {MailRefusal} from './list/MailRefusal';
import {NoMails} from './list/NoMails';
import {useFolderLoad, useOpenFolder} from './list/useOpenFolder';
import type {MailScreenProps} from './mailNavigation';

/** One folder of one mailbox, on a phone or in a narrow window. */
export function EmailList({navigation}: MailScreenProps) {
  const tabBar = useTabBarRoom();
  const account = useEmailContext(email => email.selectedEmailAccount);
  const selectMail = useEmailContext(email => email.setSelectedEmailId);
  const refusal = useEmailContext(shownRefusal);
  const folder = useOpenFolder();
  const {listKey, mails} = folder;
  const {loadFolders, isLoadingFolders} = useFolderLoad();
  const [drawer, setDrawer] = useState<'accounts' | 'folders'>();
  useShown('mailboxes');

  useEffect(() => {
    if (account) void loadFolders(account);
  }, [account, loadFolders]);
  // By key and not by record: folders that are read again come as new records, and would close the open mail.
  const lastKey = useRef(listKey);
  useEffect(() => {
    if (lastKey.current && lastKey.current !== listKey) selectMail(null);
    lastKey.current = listKey;
  }, [listKey, selectMail]);

  const open = useCallback(
    (mail: EmailMessage) => {
      selectMail(mail.id);
      navigation?.navigate(MOBILE_ROUTES.EMAIL.DETAIL);
    },
    [navigation, selectMail],
  );
  const closeDrawer = () => setDrawer(undefined);
  function manage() {
    closeDrawer();
    navigation?.navigate(MOBILE_ROUTES.EMAIL.MANAGEMENT);
  }

  const isLoading = folder.isLoading || isLoadingFolders;
  return (
    <View style={styles.screen}>
      <MailListHeader
        address={account?.email}
        isLoading={isLoading}
        isChoosing={drawer === 'accounts'}
        onTitlePress={() => setDrawer(drawer === 'accounts' ? undefined : 'accounts')}
        onManage={manage}
      />
      <View style={styles.screen}>
        <FolderStrip onMenuPress={() => setDrawer('folders')} />
        <MailRefusal refusal={refusal} onHelp={manage} />
        <FolderMails key={listKey} {...folder} onOpen={open} />
        {mails.length === 0 && !isLoading && (
          <View style={[styles.middle, {bottom: tabBar.height}]}>
            <NoMails onChooseAccount={() => setDrawer('accounts')} onManage={manage} />
          </View>
        )}
        <AccountDrawer
          isOpen={drawer === 'accounts'}
          loadFolders={loadFolders}
          onManage={manage}
          onClose={closeDrawer}
        />
        <FolderDrawer isOpen={drawer === 'folders'} onClose={closeDrawer} />
      </View>
      <OfflineLine above={tabBar.height} />
      <BottomBar route={ROUTES.EMAIL} />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: {flex: 1, backgroundColor: palette.bg_1},
  // As high as its text: the rest of the empty list can still be pulled.
  middle: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    flexDirection: 'row',
    alignItems: 'center',
    pointerEvents: 'box-none',
  },
});
