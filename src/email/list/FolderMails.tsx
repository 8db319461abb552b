import {ActivityIndicator, StyleSheet, Text} from 'react-native';
import type {EmailMessage} from '@/api/email';
import {PullControl} from '@/device/PullControl';
import {useEmailContext} from '@/state/email/EmailProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {useOneAtATime} from '@/ui/useOneAtATime';
import {ListEnd} from './ListEnd';
import {MailRows} from './MailRows';
import type {useOpenFolder} from './useOpenFolder';

/** So that the last rows scroll clear of the tab bar. */
const SPACE_BELOW = 184;

interface FolderMailsProps extends ReturnType<typeof useOpenFolder> {
  onOpen: (mail: EmailMessage) => void;
}

/** The rows on a phone, which are read again when they are pulled down. */
export function FolderMails(props: FolderMailsProps) {
  const {folder, listKey, mails, isLoading, further, hasMore, onOpen} = props;
  const {getColor} = useThemeContext();
  const refreshEmailList = useEmailContext(email => email.refreshEmailList);
  const [isRefreshing, runAlone] = useOneAtATime();
  return (
    <MailRows
      listKey={listKey}
      mails={mails}
      isReplacing={isLoading}
      mayLoadMore={hasMore === true && further !== 'coming' && !isLoading && !isRefreshing}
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
      onOpen={onOpen}
      refreshControl={
        <PullControl
          enabled={!!folder}
          refreshing={isRefreshing}
          onRefresh={() => void runAlone(refreshEmailList)}
          color={getColor('primary')}
        />
      }
    />
  );
}

const styles = StyleSheet.create({end: {fontSize: 13}});
