import Pencil from 'lucide-react-native/icons/pencil';
import X from 'lucide-react-native/icons/x';
import {useEffect, useRef, useState} from 'react';
import {
  ActivityIndicator,
  Image,
  Pressable,
  StyleSheet,
  Text,
  TextInput,
  View,
  type TextInputInstance,
} from 'react-native';
import {useFormDraft} from '@/core/drafts/useFormDraft';
import {useAuthContext} from '@/core/session/AuthProvider';
import {getGlobalAuthTokenStorage} from '@/core/storage/instances';
import {getFirstCharacter} from '@/core/text';
import {keepFocus} from '@/device/repairs/keepFocus';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralMobileHeader} from '@/ui/layout/GeneralMobileHeader';
import {LeftReturn} from '@/ui/icons';
import {NextStepButton} from '@/ui/controls/NextStepButton';
import {TapAwayView} from '@/ui/layout/TapAwayView';
import type {MobileNavigation} from '@/navigation/navigate';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {ROUTES} from '@/core/constants';
import {useGoBack} from '@/navigation/useGoBack';
import {FieldLabel} from '@/ui/controls/FieldLabel';
import {IconButton} from '@/ui/controls/IconButton';
import {NO_OUTLINE, palette} from '@/ui/tokens';
import {NICKNAME_FORM, pickAvatar, saveAvatar, saveNickname} from './changeProfile';

/** Where the user changes picture and name. */
export function MobileProfileFormPage({navigation}: {navigation?: MobileNavigation}) {
  const goBack = useGoBack(navigation);
  const userId = useAuthContext(auth => auth.authData?.userId);
  const storedName = useNavigationContext(workspace => workspace.userInfo?.nickname ?? '');
  const refreshUserInfo = useNavigationContext(workspace => workspace.refreshUserInfo);
  /** What is being changed. */
  const [change, setChange] = useState<'picture' | 'name'>();
  const isBusy = change !== undefined;
  const {fields, change: changeForm, end} = useFormDraft(NICKNAME_FORM, {nickname: storedName});
  const {nickname} = fields;
  // A name that he has left unsaved would look like his own the next time. Whose session has ended goes on with it.
  useEffect(() => {
    const endUnlessSignedOut = async () => (await getGlobalAuthTokenStorage().getUserId()) && end();
    return () => void endUnlessSignedOut();
  }, [end]);
  const setNickname = (typed: string) => changeForm({nickname: typed});
  const canSave = nickname !== '' && nickname !== storedName;

  async function during(what: 'picture' | 'name', work: () => Promise<unknown>) {
    setChange(what);
    await work();
    setChange(undefined);
  }

  async function handleImagePicker() {
    const image = await pickAvatar();
    if (image) await during('picture', () => saveAvatar(userId, image, () => refreshUserInfo()));
  }

  const handleSave = () =>
    during('name', async () => {
      const isSaved = await saveNickname(userId, nickname, () => refreshUserInfo(false));
      if (isSaved) end({nickname});
    });

  return (
    <TapAwayView style={styles.page}>
      <GeneralMobileHeader
        title="个人资料"
        backIcon={<LeftReturn />}
        onBackPress={() => goBack(ROUTES.MOBILE_USER_MENU)}
      />
      <View style={styles.form}>
        <Avatar
          name={nickname || storedName}
          isBusy={isBusy}
          isChanging={change === 'picture'}
          onPress={() => void handleImagePicker()}
        />
        <NameField
          name={nickname}
          isBusy={isBusy}
          isSaving={change === 'name'}
          canSave={canSave}
          onChange={setNickname}
          onLeave={() => nickname === '' && end()}
          onSave={() => void handleSave()}
        />
        <View {...keepFocus}>
          <NextStepButton text="保存" disabled={!canSave || isBusy} onPress={handleSave} />
        </View>
      </View>
    </TapAwayView>
  );
}

interface AvatarProps {
  name: string;
  isBusy: boolean;
  isChanging: boolean;
  onPress: () => void;
}

/** The picture, or the name's first letter; both it and the pencil start a change. */
function Avatar({name, isBusy, isChanging, onPress}: AvatarProps) {
  const {Colors} = useThemeContext();
  const picture = useNavigationContext(workspace => workspace.avatarBlobUrl);
  const isWaiting = useNavigationContext(workspace => workspace.avatarLoading) || isChanging;
  const initial = getFirstCharacter(name).toUpperCase() || 'U';
  return (
    <View style={styles.avatar}>
      <IconButton
        size={86}
        aria-label="更换头像"
        hoverType="opacity"
        disabled={isBusy}
        disabledOpecity={1}
        onPress={onPress}
        style={[styles.circle, {backgroundColor: Colors.ALI_1}]}
      >
        {picture ? (
          <Image source={{uri: picture}} style={styles.picture} accessible={false} />
        ) : (
          !isWaiting && <Text style={styles.initial}>{initial}</Text>
        )}
        {isWaiting && (
          <View style={styles.veil}>
            <ActivityIndicator color={palette.white} accessibilityLabel="正在更新" />
          </View>
        )}
      </IconButton>
      {/* White, so that the picture's edge does not show through while the badge is dimmed. */}
      <View style={styles.badgeRing}>
        <IconButton
          size={32}
          aria-label="编辑头像"
          hoverType="opacity"
          disabled={isBusy}
          hitSlop={8}
          onPress={onPress}
          style={{backgroundColor: Colors.BRAND_1}}
        >
          <Pencil size={16} color={palette.white} />
        </IconButton>
      </View>
    </View>
  );
}

interface NameFieldProps {
  name: string;
  isBusy: boolean;
  isSaving: boolean;
  canSave: boolean;
  onChange: (typed: string) => void;
  onLeave: () => void;
  onSave: () => void;
}

function NameField({name, isBusy, isSaving, canSave, onChange, onLeave, onSave}: NameFieldProps) {
  const {Colors} = useThemeContext();
  const [isEditing, setIsEditing] = useState(false);
  const field = useRef<TextInputInstance>(null);
  return (
    <View style={styles.field}>
      <FieldLabel text="昵称" />
      {/* Takes its own presses: those that reach the page close the keyboard. */}
      <Pressable
        accessible={false}
        tabIndex={-1}
        onPress={() => field.current?.focus()}
        style={[styles.input, {backgroundColor: Colors.BG_3}]}
      >
        <TextInput
          ref={field}
          accessibilityLabel="昵称"
          placeholder="请输入昵称"
          placeholderTextColor={Colors.TEXT_3}
          autoFocus
          selectTextOnFocus
          value={name}
          onChangeText={onChange}
          // Left to itself the keyboard's "done" takes the focus away, and with it the edit.
          blurOnSubmit={!canSave}
          onSubmitEditing={() => canSave && !isBusy && onSave()}
          onFocus={() => setIsEditing(true)}
          onBlur={() => {
            setIsEditing(false);
            onLeave();
          }}
          style={[styles.text, {color: Colors.TEXT_1}]}
        />
        {isSaving && <ActivityIndicator size="small" color={Colors.TEXT_3} accessibilityLabel="正在保存" />}
        {isEditing && (
          <IconButton
            size={20}
            {...keepFocus}
            aria-label="清空昵称"
            disabled={isBusy}
            hitSlop={12}
            onPress={() => onChange('')}
            style={[styles.clear, {backgroundColor: Colors.TEXT_3}]}
          >
            <X size={12} color={palette.white} strokeWidth={2.5} />
          </IconButton>
        )}
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  page: {flex: 1, backgroundColor: palette.bg_1},
  form: {width: '100%', maxWidth: 640, alignSelf: 'center', padding: 24, gap: 32},
  avatar: {width: 86, height: 86, alignSelf: 'center'},
  circle: {overflow: 'hidden'},
  picture: {width: 86, height: 86},
  initial: {fontSize: 36, lineHeight: 44, fontWeight: 'bold', color: palette.white},
  veil: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0, 0, 0, 0.35)',
  },
  badgeRing: {
    position: 'absolute',
    right: -6,
    bottom: -6,
    padding: 2,
    borderRadius: 18,
    backgroundColor: palette.bg_1,
  },
  field: {gap: 8},
  input: {
    height: 52,
    borderRadius: 16,
    flexDirection: 'row',
    alignItems: 'center',
    cursor: 'auto',
  },
  text: {
    flex: 1,
    alignSelf: 'stretch',
    minWidth: 0,
    paddingVertical: 0,
    paddingHorizontal: 16,
    fontSize: 16,
    ...NO_OUTLINE,
  },
  clear: {marginLeft: 8, marginRight: 16},
});
