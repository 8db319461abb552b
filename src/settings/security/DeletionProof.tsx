import type {ComponentProps} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {CodeField} from './CodeField';
import type {AccountDeletion, ProofKind} from './useAccountDeletion';

const KINDS: [kind: ProofKind, label: string][] = [
  ['phone', '手机验证'],
  ['email', '邮箱验证'],
];

const TEXTS = {
  phone: {placeholder: '请输入手机验证码', notBound: '请先绑定手机'},
  email: {placeholder: '请输入邮箱验证码', notBound: '请先绑定邮箱'},
};

interface DeletionProofProps {
  deletion: AccountDeletion;
  field: Omit<ComponentProps<typeof CodeField>, 'code'>;
}

/** The choice between phone and address, the field for that one's code, and where the code goes. */
export function DeletionProof({
  deletion: {kind, setKind, proof, handleSubmitDelete},
  field,
}: DeletionProofProps) {
  const {Colors} = useThemeContext();
  return (
    <View style={styles.proof}>
      <View role="tablist" style={[styles.kinds, {backgroundColor: Colors.BG_3}]}>
        {KINDS.map(([option, label]) => (
          <GeneralPressable
            key={option}
            role="tab"
            aria-selected={option === kind}
            hoverType="opacity"
            onPress={() => setKind(option)}
            style={[styles.kind, option === kind && {backgroundColor: Colors.BG_1}]}
          >
            <Text style={[styles.label, {color: option === kind ? Colors.TEXT_1 : Colors.TEXT_2}]}>
              {label}
            </Text>
          </GeneralPressable>
        ))}
      </View>
      <View style={styles.field}>
        <CodeField
          key={kind}
          placeholder={TEXTS[kind].placeholder}
          onSubmitEditing={handleSubmitDelete}
          {...field}
          code={proof.code}
        />
        <Text style={[styles.hint, {color: Colors.TEXT_2}]}>
          {proof.isBound ? `验证码将发送到 ${proof.masked}` : TEXTS[kind].notBound}
        </Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  proof: {gap: 16, paddingTop: 16, paddingBottom: 8},
  kinds: {flexDirection: 'row', padding: 4, borderRadius: 14},
  kind: {flex: 1, height: 38, alignItems: 'center', justifyContent: 'center', borderRadius: 10},
  label: {fontSize: 14, lineHeight: 20, fontWeight: '600'},
  field: {gap: 8},
  hint: {paddingHorizontal: 16, fontSize: 12, lineHeight: 18},
});
