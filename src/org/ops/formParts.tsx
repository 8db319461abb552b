import type {PropsWithChildren} from 'react';
import {StyleSheet, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralInput, type GeneralInputProps} from '@/ui/controls/GeneralInput';
import {Button} from '../parts/buttons';
import {Choice, type Option} from '../parts/Choice';
import {Line} from '../parts/Line';
import type {Operation, OpsTextName} from './opsRequests';
import {Reached} from './Reached';
import type {Ops} from './useOps';

interface FormCardProps {
  title: string;
  description: string;
  borderColor?: string;
}

export function FormCard({title, description, borderColor, children}: PropsWithChildren<FormCardProps>) {
  const {Colors} = useThemeContext();
  return (
    <View style={[styles.card, {borderColor: borderColor ?? Colors.BORDER_2}]}>
      <View style={styles.heading}>
        <Line role="heading" aria-level={2} size={18} isBold>
          {title}
        </Line>
        <Line size={13} isMuted>
          {description}
        </Line>
      </View>
      {children}
    </View>
  );
}

interface FormFieldProps {
  label: string;
  hint?: string;
  required?: boolean;
}

export function FormField({label, hint, required, children}: PropsWithChildren<FormFieldProps>) {
  const {Colors} = useThemeContext();
  return (
    <View style={styles.field}>
      <View>
        <View style={styles.label}>
          <Line isBold>{label}</Line>
          {required && <Line color={Colors.RED}>*</Line>}
        </View>
        {hint && (
          <Line size={12} color={Colors.TEXT_3}>
            {hint}
          </Line>
        )}
      </View>
      {children}
    </View>
  );
}

type TextFieldProps = FormFieldProps &
  Pick<GeneralInputProps, 'placeholder' | 'keyboardType' | 'type' | 'autoFocus'> & {
    ops: Ops;
    name: OpsTextName;
  };

export function TextField({ops, name, label, hint, required, ...input}: TextFieldProps) {
  return (
    <FormField label={label} hint={hint} required={required}>
      <GeneralInput
        {...input}
        accessibilityLabel={label}
        paddingVertical={12}
        autoCorrect={false}
        value={ops.form[name]}
        onChangeText={text => ops.change({[name]: text})}
      />
    </FormField>
  );
}

export function OrganizationIdField(field: {ops: Ops; name: OpsTextName}) {
  return (
    <>
      <TextField
        {...field}
        required
        label="组织 ID"
        hint="organization 表主键"
        placeholder="例如 42"
        keyboardType="numeric"
      />
      <Reached kind="organization" id={field.ops.form[field.name]} />
    </>
  );
}

interface SegmentedOptionProps<Value> {
  options: readonly Option<Value>[];
  value: Value;
  onChange: (value: Value) => void;
}

export function SegmentedOption<Value>({options, value, onChange}: SegmentedOptionProps<Value>) {
  const {Colors} = useThemeContext();
  const chosen = {backgroundColor: Colors.BRAND_1, borderColor: Colors.BRAND_1};
  const other = {backgroundColor: Colors.BG_2, borderColor: Colors.BORDER_1};
  return (
    <View role="radiogroup" style={styles.options}>
      {options.map(option => (
        <Choice
          key={String(option.value)}
          role="radio"
          label={option.label}
          isChosen={option.value === value}
          textColor={option.value === value ? Colors.BG_1 : Colors.TEXT_2}
          onPress={() => onChange(option.value)}
          style={[styles.option, option.value === value ? chosen : other]}
        />
      ))}
    </View>
  );
}

export function SubmitButton({ops, operation, text}: {ops: Ops; operation: Operation; text: string}) {
  const {Colors} = useThemeContext();
  return (
    <Button
      text={text}
      color={Colors.BRAND_1}
      disabled={ops.isBusy}
      isWaiting={ops.isBusy}
      onPress={() => ops.submit(operation)}
      style={WIDE_BUTTON}
    />
  );
}

export const WIDE_BUTTON = {height: 44, borderRadius: 14, marginTop: 4};

const styles = StyleSheet.create({
  card: {gap: 18, padding: 24, borderWidth: 1, borderRadius: 16},
  heading: {gap: 4},
  field: {gap: 8},
  label: {flexDirection: 'row', gap: 4},
  options: {flexDirection: 'row', flexWrap: 'wrap', gap: 8},
  option: {height: 34, paddingHorizontal: 16, borderWidth: 1, borderRadius: 17},
});
