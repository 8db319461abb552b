import {useEffect} from 'react';
import {StyleSheet, View} from 'react-native';
import type {AccountQuestion} from '@/state/login/LoginContext';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralModal} from '@/ui/layers/GeneralModal';

/** Asks whether a link may change the account. Every way out but one keeps the present one. */
export function AccountQuestionPage({question}: {question: AccountQuestion}) {
  const {Colors} = useThemeContext();
  const {present, linked, answer} = question;
  // Leaving the page by the back key means no.
  useEffect(() => () => answer(false), [answer]);
  return (
    <View style={[styles.page, {backgroundColor: Colors.BG_2}]}>
      <GeneralModal
        visible
        type="confirm"
        title="是否切换账号？"
        description={[
          `当前账号：${present}`,
          `链接中的账号：${linked}`,
          '',
          '如果后者不是您本人的账号，请不要切换：之后输入的内容都会保存到该账号中。',
        ].join('\n')}
        confirmText="留在当前账号"
        onConfirm={() => answer(false)}
        cancelText="切换账号"
        onCancel={() => answer(true)}
        onClose={() => answer(false)}
        maxWidth={440}
      />
    </View>
  );
}

const styles = StyleSheet.create({page: {flex: 1}});
