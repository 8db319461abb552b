import {useState} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {canBeSent} from '@/state/workspace/inquiries/messageRows';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {colors} from '@/ui/designTokens';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {DeletionDialog} from '@/ui/layers/DeletionDialog';
import {font, ms} from '@/ui/tokens';
import type {ContentProps} from './contentProps';

/** Says that a reply has not gone out, or may not have. The seller can give it up, so that no later press sends an old price. */
export function SendFailure({message}: ContentProps) {
  const remove = useNavigationContext(workspace => workspace.removeAliPendingMessage);
  const [isAsked, setIsAsked] = useState(false);
  const isUncertain = message._status === 'uncertain';
  const failure = canBeSent(message) ? '发送失败 请重试' : '图片未发送 请重新选择';
  return (
    <View style={styles.line}>
      <Text role="alert" style={styles.text}>
        {isUncertain ? '尚未确认是否送达' : failure}
      </Text>
      <GeneralPressable role="button" hitSlop={12} onPress={() => setIsAsked(true)}>
        <Text style={[styles.text, styles.link]}>删除</Text>
      </GeneralPressable>
      <DeletionDialog
        visible={isAsked}
        title={isUncertain ? '删除未确认的消息' : '删除未发送的消息'}
        description={`删除后，该消息不会再发送给买家${isUncertain ? '，但买家可能已经收到' : ''}。确认删除吗？`}
        confirmText="删除"
        onClose={() => setIsAsked(false)}
        onConfirm={() => remove(message._tempId ?? '')}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  line: {flexDirection: 'row', alignSelf: 'flex-end', gap: 12},
  text: {fontSize: font.xs, lineHeight: ms(18), color: colors.semantic.warning[400]},
  link: {textDecorationLine: 'underline'},
});
