import {useCallback, useEffect, useRef, useState} from 'react';
import {ActivityIndicator, StyleSheet, Text, View} from 'react-native';
import type {EmailAccount, EmailFolder, EmailMessage} from '@/api/email';
import {ROUTES} from '@/core/constants';
import {decodeImapUtf7} from '@/core/text';
import {PullControl} from '@/device/PullControl';
import {BottomBar} from '@/navigation/BottomBar';
import {MOBILE_ROUTES} from '@/navigation/mobileRoutes';
import {useEmailContext} from '@/state/email/EmailProvider';
import {useShown} from '@/state/freshness/useShown';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {EmptyState} from '@/ui/states/EmptyState';
import {palette} from '@/ui/tokens';
import {useOneAtATime} from '@/ui/useOneAtATime';
import {FolderStrip} from './list/FolderStrip';
import {ListEnd} from './list/ListEnd';
import {MailListHeader} from './list/MailListHeader';
import {MailRows} from './list/MailRows';
import {DrawerChoice, TopDrawer} from './list/TopDrawer';
import {useFolderLoad, useOpenFolder, useRowsPhase} from './list/useOpenFolder';
import {MailAvatar} from './MailAvatar';
import type {MailScreenProps} from './mailNavigation';

/** So that the last rows scroll clear of the tab bar. */
const SPACE_BELOW = 184;

/** One folder of one mailbox, on a phone or in a narrow window. */
export function EmailList({navigation}: MailScreenProps) {
  const {getColor} = useThemeContext();
  const accounts = useEmailContext(email => email.emailAccounts);
  const accountsPhase = useEmailContext(email => email.accountsPhase);
  const refreshAccounts = useEmailContext(email => email.refreshEmailAccounts);
  const account = useEmailContext(email => email.selectedEmailAccount);
  const folders = useEmailContext(email => email.emailFolders);
  const selectAccount = useEmailContext(email => email.setSelectedEmailAccount);
  const selectFolder = useEmailContext(email => email.setSelectedEmailFolder);
  const selectMail = useEmailContext(email => email.setSelectedEmailId);
  const fetchEmailList = useEmailContext(email => email.fetchEmailList);
  const refreshEmailList = useEmailContext(email => email.refreshEmailList);
  const openEmail = useEmailContext(email => email.openEmail);
  const {folder, listKey, mails, isLoading, isLoadingMore, hasMore} = useOpenFolder();
  const {loadFolders, isLoadingFolders} = useFolderLoad();
  const {phase, readAgain} = useRowsPhase();
  const [drawer, setDrawer] = useState<'accounts' | 'folders'>();
  const [isRefreshing, runAlone] = useOneAtATime();
  useShown('mailboxes');

  useEffect(() => {
    if (account) void loadFolders(account);
  }, [account, loadFolders]);
  // Not by the folder's record: the folders that were asked for again may come when a mail is open already.
  const lastKey = useRef(listKey);
  useEffect(() => {
    if (lastKey.current && lastKey.current !== listKey) selectMail(null);
    lastKey.current = listKey;
  }, [listKey, selectMail]);

  const closeDrawer = () => setDrawer(undefined);
  function chooseAccount(chosen: EmailAccount) {
    closeDrawer();
    // The same mailbox once more is the second try for folders that did not come.
    if (chosen.id === account?.id && !folder) void loadFolders(chosen);
    void selectAccount(chosen);
  }
  function chooseFolder(chosen: EmailFolder) {
    closeDrawer();
    if (chosen.name === folder?.name) void fetchEmailList(0, {refresh: false});
    else selectFolder(chosen);
  }

  const open = useCallback(
    (mail: EmailMessage) => {
      void openEmail(mail);
      navigation?.navigate(MOBILE_ROUTES.EMAIL.DETAIL);
    },
    [navigation, openEmail],
  );

  function manage() {
    closeDrawer();
    navigation?.navigate(MOBILE_ROUTES.EMAIL.MANAGEMENT);
  }
  const noMailbox = {text: '暂无邮箱', action: {text: '管理邮箱', onPress: manage}};
  const noChoice = {
    text: '请选择邮箱查看邮件',
    action: {text: '选择邮箱', onPress: () => setDrawer('accounts')},
  };
  const nothing = account ? {text: '暂无邮件'} : accounts.length > 0 ? noChoice : noMailbox;

  return (
    <View style={styles.screen}>
      <MailListHeader
        address={account?.email}
        isLoading={isLoading || isLoadingFolders}
        isChoosing={drawer === 'accounts'}
        onTitlePress={() => setDrawer(drawer === 'accounts' ? undefined : 'accounts')}
        onManage={manage}
      />
      <View style={styles.screen}>
        <FolderStrip
          folders={folders}
          activeName={folder?.name}
          onChoose={chooseFolder}
          onMenuPress={() => setDrawer('folders')}
        />
        {mails.length === 0 && !isLoading && !isLoadingFolders && (
          <EmptyState phase={phase} {...nothing} onRetry={readAgain} />
        )}
        <MailRows
          key={listKey}
          listKey={listKey}
          mails={mails}
          isReplacing={isLoading}
          mayLoadMore={mails.length > 0 && hasMore && !isLoading && !isLoadingMore && !isRefreshing}
          endWithin={0.1}
          footer={
            <ListEnd
              waiting={<ActivityIndicator size="small" color={getColor('primary')} />}
              end={
                mails.length > 0 && (
                  <Text style={[styles.end, {color: getColor('placeholder')}]}>没有更多邮件了</Text>
                )
              }
            />
          }
          spaceBelow={SPACE_BELOW}
          onOpen={open}
          refreshControl={
            <PullControl
              enabled={!!folder}
              refreshing={isRefreshing}
              onRefresh={() => void runAlone(refreshEmailList)}
              color={getColor('primary')}
            />
          }
        />
        <TopDrawer isOpen={drawer === 'accounts'} maxHeight={358} onClose={closeDrawer}>
          {accounts.map(other => (
            <DrawerChoice
              key={other.id}
              text={other.email}
              isChosen={other.id === account?.id}
              avatar={<MailAvatar name={other.email} size={36} />}
              onPress={() => chooseAccount(other)}
            />
          ))}
          {accounts.length === 0 && (
            <EmptyState phase={accountsPhase} {...noMailbox} onRetry={refreshAccounts} />
          )}
        </TopDrawer>
        <TopDrawer isOpen={drawer === 'folders'} maxHeight="70%" onClose={closeDrawer}>
          {folders.map(other => (
            <DrawerChoice
              key={other.name}
              text={decodeImapUtf7(other.name)}
              isChosen={other.name === folder?.name}
              onPress={() => chooseFolder(other)}
            />
          ))}
        </TopDrawer>
      </View>
      <BottomBar route={ROUTES.EMAIL} />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: {flex: 1, backgroundColor: palette.bg_1},
  end: {fontSize: 13},
});
