import {Link2, X} from 'lucide-react-native';
import {useState, type ReactNode} from 'react';
import {FlatList, StyleSheet, Text, View} from 'react-native';
import type {SharingGroup} from '@/api/sharing';
import {copyTextCrossPlatform} from '@/core/clipboard';
import {parseServerTime} from '@/core/time';
import {useToast} from '@/core/toast';
import {openAddress} from '@/device/openAddress';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralModal} from '@/ui/GeneralModal';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {Copy, TrashEmpty} from '@/ui/icons';
import {MobileWebView} from '@/ui/MobileWebView';
import {useResponsive} from '@/ui/responsive';
import {shareAddress} from './shareAddress';
import {useSharingContext} from './SharingContext';

export interface SharingModalProps {
  isOpen: boolean;
  onClose: () => void;
}

const keyOf = ({id}: SharingGroup) => `sharing-group-${id}`;

/** The user's share links: to be looked at, copied and taken back. */
export function SharingModal({isOpen, onClose}: SharingModalProps) {
  const {isMobile, isMobileWeb} = useResponsive();
  const isSheet = isMobile || isMobileWeb;
  return (
    <GeneralModal
      visible={isOpen}
      onClose={onClose}
      showButton={false}
      disableContentTouchDismiss
      {...(isSheet ? {fromBottom: true, height: '60%'} : {width: 650})}
      formContent={<ShareLinks isSheet={isSheet} onClose={onClose} />}
    />
  );
}

function ShareLinks({isSheet, onClose}: {isSheet: boolean; onClose: () => void}) {
  const {Colors} = useThemeContext();
  const {isMobile} = useResponsive();
  const {showSuccess, showError} = useToast();
  const groups = useSharingContext(sharing => sharing.groups);
  const [deletedId, setDeletedId] = useState<number>();
  const [openPage, setOpenPage] = useState<string>();

  const withAddress = (use: (address: string) => unknown) => (link: SharingGroup) => {
    const address = shareAddress(link.meta?.hash);
    if (address) void use(address);
    else showError('分享链接无效');
  };
  const openLink = withAddress(address => (isMobile ? setOpenPage(address) : openAddress(address)));
  const copyLink = withAddress(async address => {
    const isCopied = await copyTextCrossPlatform(address).catch(() => false);
    if (isCopied) showSuccess('分享链接已复制');
    else showError('复制失败');
  });

  return (
    <View style={isSheet ? styles.sheet : styles.card}>
      <View style={styles.header}>
        <Text role="heading" style={[styles.title, {color: Colors.TEXT_1}]}>
          我共享的链接
        </Text>
        <RoundButton label="关闭" onPress={onClose}>
          <X size={18} color={Colors.TEXT_1} />
        </RoundButton>
      </View>
      <FlatList
        data={groups}
        keyExtractor={keyOf}
        renderItem={({item}) => (
          <LinkRow
            link={item}
            isWide={!isSheet}
            onOpen={openLink}
            onCopy={copyLink}
            onDelete={({id}) => setDeletedId(id)}
          />
        )}
        showsVerticalScrollIndicator={false}
        style={styles.list}
        contentContainerStyle={groups.length === 0 && styles.empty}
        ListEmptyComponent={<Text style={[styles.date, {color: Colors.TEXT_2}]}>暂无共享链接</Text>}
      />
      {/* Inside the list's own layer: a second one beside it would not open everywhere. */}
      <DeleteLinkDialog id={deletedId} onClose={() => setDeletedId(undefined)} />
      <MobileWebView
        visible={openPage !== undefined}
        onClose={() => setOpenPage(undefined)}
        url={openPage ?? ''}
        title="共享链接"
      />
    </View>
  );
}

/** Empty for a time that cannot be read. */
function sharedOn(createdAt: string | undefined): string {
  const date = createdAt ? parseServerTime(createdAt) : undefined;
  if (!date || Number.isNaN(date.getTime())) return '';
  return `共享于 ${date.getFullYear()}年${date.getMonth() + 1}月${date.getDate()}日`;
}

interface LinkRowProps {
  link: SharingGroup;
  /** The date has room beside the name. */
  isWide: boolean;
  onOpen: (link: SharingGroup) => void;
  onCopy: (link: SharingGroup) => void;
  onDelete: (link: SharingGroup) => void;
}

function LinkRow({link, isWide, onOpen, onCopy, onDelete}: LinkRowProps) {
  const {Colors} = useThemeContext();
  const date = sharedOn(link.created_at);
  const dateText = date !== '' && (
    <Text numberOfLines={1} style={[styles.date, {color: Colors.TEXT_2}]}>
      {date}
    </Text>
  );
  return (
    <View style={[styles.row, {borderColor: Colors.BORDER_1}]}>
      <View style={styles.line}>
        <GeneralPressable hoverType="opacity" onPress={() => onOpen(link)} style={styles.open}>
          {isWide && (
            <View style={[styles.round, {backgroundColor: Colors.BG_3}]}>
              <Link2 size={16} color={Colors.TEXT_1} />
            </View>
          )}
          <Text numberOfLines={1} style={[styles.name, {color: Colors.TEXT_1}]}>
            {link.name || 'Untitled sharing'}
          </Text>
        </GeneralPressable>
        {isWide && dateText}
        <RoundButton label="复制链接" onPress={() => onCopy(link)}>
          <Copy size={18} color={Colors.TEXT_1} />
        </RoundButton>
        <RoundButton label="删除链接" onPress={() => onDelete(link)}>
          <TrashEmpty size={18} color={Colors.RED_DARK} />
        </RoundButton>
      </View>
      {!isWide && dateText}
    </View>
  );
}

interface RoundButtonProps {
  label: string;
  onPress: () => void;
  children: ReactNode;
}

function RoundButton({label, onPress, children}: RoundButtonProps) {
  const {Colors} = useThemeContext();
  return (
    <GeneralPressable
      aria-label={label}
      hitSlop={8}
      onPress={onPress}
      style={[styles.round, {backgroundColor: Colors.BG_3}]}
    >
      {children}
    </GeneralPressable>
  );
}

function DeleteLinkDialog({id, onClose}: {id: number | undefined; onClose: () => void}) {
  const {Colors} = useThemeContext();
  const {showSuccess, showError} = useToast();
  const deleteSharing = useSharingContext(sharing => sharing.deleteSharing);
  const [isDeleting, setIsDeleting] = useState(false);

  async function confirm() {
    if (id === undefined) return;
    setIsDeleting(true);
    const isDeleted = await deleteSharing(id);
    setIsDeleting(false);
    if (isDeleted) {
      onClose();
      showSuccess('分享链接已删除');
    } else {
      showError('删除失败');
    }
  }

  return (
    <GeneralModal
      visible={id !== undefined}
      onClose={onClose}
      title="永久删除共享链接"
      description="删除后，该共享链接将不可恢复。确认删除吗？"
      cancelText="取消"
      confirmText="确认"
      confirmButtonColor={Colors.RED_DARK}
      confirmDisabled={isDeleting}
      onConfirm={confirm}
    />
  );
}

const styles = StyleSheet.create({
  sheet: {flex: 1, gap: 8},
  card: {gap: 8, minHeight: 250, maxHeight: 450},
  header: {flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12},
  title: {flex: 1, fontSize: 20, lineHeight: 28, fontWeight: '700'},
  list: {flex: 1},
  empty: {flexGrow: 1, alignItems: 'center', justifyContent: 'center'},
  row: {paddingVertical: 8, borderBottomWidth: 1},
  line: {flexDirection: 'row', alignItems: 'center', gap: 16},
  open: {flex: 1, minWidth: 0, minHeight: 36, flexDirection: 'row', alignItems: 'center', gap: 8},
  name: {flex: 1, minWidth: 0, fontSize: 16, lineHeight: 22, fontWeight: '500'},
  date: {fontSize: 13, lineHeight: 19},
  round: {width: 28, height: 28, borderRadius: 14, alignItems: 'center', justifyContent: 'center'},
});
