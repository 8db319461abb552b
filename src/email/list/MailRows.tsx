import {useCallback, useEffect, useEffectEvent, useRef, useState, type ReactNode} from 'react';
import {StyleSheet, View, type FlatList, type FlatListProps} from 'react-native';
import type {EmailMessage} from '@/api/email';
import {watchUserMoves} from '@/core/userMoves';
import {SteadyList} from '@/device/views/SteadyList';
import {useListPlace} from '@/navigation/place/useListPlace';
import {useEmailContext} from '@/state/email/EmailProvider';
import {uidOf} from '@/state/email/pages';
import {MailRow, ROW_HEIGHT} from './MailRow';

const FOOTER_HEIGHT = 48;

interface MailRowsProps extends Pick<FlatListProps<EmailMessage>, 'refreshControl'> {
  listKey: string;
  mails: EmailMessage[];
  isInPanel?: boolean;
  /** A first page is about to replace the rows. */
  isReplacing: boolean;
  mayLoadMore: boolean;
  /** How near the end asks for more, in heights of the list. */
  endWithin: number;
  footer: ReactNode;
  spaceBelow?: number;
  onOpen: (mail: EmailMessage) => void;
}

/** For the phone: a browser's list measures its rows. */
const layoutOf = (_mails: unknown, index: number) => ({
  length: ROW_HEIGHT,
  offset: ROW_HEIGHT * index,
  index,
});

/** One folder's rows, with more of them as the end comes near. Give each folder its own `key`. */
export function MailRows({
  listKey,
  mails,
  isInPanel = false,
  isReplacing,
  mayLoadMore,
  endWithin,
  footer,
  spaceBelow = 0,
  onOpen,
  refreshControl,
}: MailRowsProps) {
  const loadMoreEmails = useEmailContext(email => email.loadMoreEmails);
  const {ref: list} = useListPlace<FlatList<EmailMessage>>(`mails ${listKey}`);
  const view = useRef({offset: 0, height: 0, isAsking: false, waitsForMove: false});
  const [isNewMove] = useState(watchUserMoves);

  // The toolkit tells of the end once for each length of the list. That misses an end that was reached while
  // a page was on its way, and after a failure there would be no second try.
  async function loadAtEnd() {
    const {offset, height, waitsForMove} = view.current;
    const left = mails.length * ROW_HEIGHT + FOOTER_HEIGHT + spaceBelow - offset - height;
    if (!mayLoadMore || waitsForMove || height === 0 || left > height * endWithin) return;
    // Set before the answer: a failing server must not be asked again by the redraw that its failure causes.
    Object.assign(view.current, {isAsking: true, waitsForMove: true});
    const hasFailed = !(await loadMoreEmails());
    Object.assign(view.current, {isAsking: false, waitsForMove: hasFailed});
  }

  const lookAtEnd = useEffectEvent(loadAtEnd);
  const count = mails.length;
  useEffect(() => {
    view.current.waitsForMove = false;
  }, [count]);
  useEffect(() => void lookAtEnd(), [count, mayLoadMore]);

  useEffect(() => {
    if (!isReplacing) return;
    Object.assign(view.current, {offset: 0, waitsForMove: false});
    list.current?.scrollToOffset({offset: 0, animated: false});
  }, [isReplacing, list]);

  const renderRow = useCallback(
    ({item}: {item: EmailMessage}) => <MailRow mail={item} isInPanel={isInPanel} onOpen={onOpen} />,
    [isInPanel, onOpen],
  );

  return (
    <SteadyList
      ref={list}
      data={mails}
      keyExtractor={uidOf}
      renderItem={renderRow}
      getItemLayout={layoutOf}
      initialNumToRender={15}
      windowSize={5}
      refreshControl={refreshControl}
      onLayout={({nativeEvent}) => {
        view.current.height = nativeEvent.layout.height;
        void loadAtEnd();
      }}
      onScrolled={offset => {
        if (offset === view.current.offset) return;
        view.current.offset = offset;
        // A new move is a new try; the rest of the one that met the failure is not.
        if (isNewMove() && !view.current.isAsking) view.current.waitsForMove = false;
        void loadAtEnd();
      }}
      // Of one height whatever it holds, so that its coming and going scrolls nothing.
      ListFooterComponent={<View style={styles.footer}>{footer}</View>}
      contentContainerStyle={{paddingBottom: spaceBelow}}
    />
  );
}

const styles = StyleSheet.create({
  footer: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    height: FOOTER_HEIGHT,
  },
});
