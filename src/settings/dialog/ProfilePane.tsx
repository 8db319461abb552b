import Pencil from 'lucide-react-native/icons/pencil';
import {ActivityIndicator, Image, ScrollView, StyleSheet, Text, View} from 'react-native';
import {getFirstCharacter} from '@/core/text';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralInput} from '@/ui/controls/GeneralInput';
import {IconButton} from '@/ui/controls/IconButton';
import {copyAndTell} from '@/ui/copyAndTell';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {Copy} from '@/ui/icons';
import {palette} from '@/ui/tokens';
import {PaneTitle} from './PaneTitle';
import type {ProfileForm} from './useProfileForm';

export function ProfilePane({form}: {form: ProfileForm}) {
  const {Colors} = useThemeContext();
  // The service's staff ask for this id when they give points.
  const id = form.user?.user_id;
  return (
    <>
      <ScrollView contentContainerStyle={styles.pane}>
        <PaneTitle>个人资料</PaneTitle>
        <View style={styles.identity}>
          <AvatarButton form={form} />
          <View style={styles.names}>
            <Text style={[styles.label, {color: Colors.TEXT_2}]}>ID</Text>
            <View style={styles.idLine}>
              <Text selectable numberOfLines={1} style={[styles.id, {color: Colors.TEXT_1}]}>
                {id}
              </Text>
              {!!id && (
                <IconButton
                  size={28}
                  aria-label="复制ID"
                  onPress={() => void copyAndTell(id, 'Copy of the user id failed:')}
                >
                  <Copy size={16} color={Colors.TEXT_2} />
                </IconButton>
              )}
            </View>
          </View>
        </View>
        <GeneralInput
          label="昵称"
          placeholder="请输入昵称"
          value={form.nickname}
          onChangeText={form.setNickname}
          onSubmitEditing={() => void form.save()}
        />
      </ScrollView>
      <View style={[styles.footer, {borderColor: Colors.BORDER_1}]}>
        <GeneralPressable
          hoverType="opacity"
          disabled={!form.canSave}
          disabledOpecity={0.3}
          onPress={() => void form.save()}
          style={[styles.button, {backgroundColor: Colors.BRAND_1, borderColor: Colors.BRAND_1}]}
        >
          <Text style={[styles.buttonText, {color: palette.white}]}>保存</Text>
        </GeneralPressable>
        <GeneralPressable onPress={form.close} style={[styles.button, {borderColor: Colors.BORDER_2}]}>
          <Text style={[styles.buttonText, {color: Colors.BRAND_1}]}>取消</Text>
        </GeneralPressable>
      </View>
    </>
  );
}

function AvatarButton({form: {user, isUploading, changeAvatar}}: {form: ProfileForm}) {
  const {Colors} = useThemeContext();
  const picture = useNavigationContext(workspace => workspace.avatarBlobUrl);
  const hasPicture = Boolean(picture || user?.avatar);
  return (
    <GeneralPressable
      aria-label="更换头像"
      hoverType="opacity"
      disabled={isUploading}
      disabledOpecity={1}
      onPress={() => void changeAvatar()}
      style={[styles.avatar, {backgroundColor: hasPicture ? Colors.BG_3 : Colors.ALI_1}]}
    >
      {!!picture && <Image source={{uri: picture}} accessible={false} style={styles.avatar} />}
      {!hasPicture && (
        <Text style={styles.initial}>{getFirstCharacter(user?.nickname).toUpperCase() || 'U'}</Text>
      )}
      {isUploading && (
        <View style={[styles.avatar, styles.veil]}>
          <ActivityIndicator color={palette.white} accessibilityLabel="正在更新" />
        </View>
      )}
      <View style={styles.badge}>
        <Pencil size={12} color={palette.white} strokeWidth={2.4} />
      </View>
    </GeneralPressable>
  );
}

const centred = {alignItems: 'center', justifyContent: 'center'} as const;

const styles = StyleSheet.create({
  pane: {padding: 32, gap: 32},
  identity: {flexDirection: 'row', alignItems: 'center', gap: 24},
  names: {flex: 1, gap: 4},
  label: {fontSize: 14, lineHeight: 20, fontWeight: '500'},
  idLine: {flexDirection: 'row', alignItems: 'center', gap: 4},
  id: {flexShrink: 1, fontSize: 16, lineHeight: 22},
  avatar: {...centred, width: 84, height: 84, borderRadius: 42},
  initial: {fontSize: 26, lineHeight: 34, fontWeight: 'bold', color: palette.white},
  veil: {position: 'absolute', backgroundColor: 'rgba(0, 0, 0, 0.35)'},
  badge: {
    ...centred,
    position: 'absolute',
    right: -2,
    bottom: -2,
    width: 28,
    height: 28,
    borderRadius: 14,
    borderWidth: 2,
    borderColor: palette.white,
    backgroundColor: palette.brand_1,
  },
  footer: {
    flexDirection: 'row',
    justifyContent: 'flex-end',
    gap: 12,
    paddingHorizontal: 32,
    paddingVertical: 20,
    borderTopWidth: 1,
  },
  button: {...centred, width: 96, height: 40, borderRadius: 10, borderWidth: 1},
  buttonText: {fontSize: 14, lineHeight: 20, fontWeight: '600'},
});
