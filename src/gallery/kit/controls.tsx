import {useState} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {showToast, type ToastKind} from '@/core/toast';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralInput, type GeneralInputProps} from '@/ui/controls/GeneralInput';
import {GeneralMobileHeader} from '@/ui/layout/GeneralMobileHeader';
import {GeneralPressable, type GeneralPressableProps} from '@/ui/GeneralPressable';
import {GeneralText} from '@/ui/GeneralText';
import {LeftReturn, QrCode} from '@/ui/icons';
import {LoadingComponent} from '@/ui/states/LoadingComponent';
import {NextStepButton, type NextStepButtonProps} from '@/ui/controls/NextStepButton';
import {OtpInput} from '@/ui/controls/OtpInput';
import {designedColor, palette} from '@/ui/tokens';
import {Sample, SampleButton, Section} from './Section';

const nothing = () => {};

/** The palette of the current theme. Its button shows the whole page in the other one. */
export function ColorSamples() {
  const {theme, toggleTheme, Colors} = useThemeContext();
  return (
    <Section title="颜色">
      <Sample name={theme} isWide>
        <SampleButton text="切换亮色与暗色" onPress={toggleTheme} />
      </Sample>
      {Object.entries(designedColor[theme]).map(([key, color]) => (
        <View key={key} style={styles.color}>
          <View style={[styles.swatch, {backgroundColor: color, borderColor: Colors.BORDER_1}]} />
          <Text style={[styles.small, {color: Colors.TEXT_2}]}>{key}</Text>
        </View>
      ))}
    </Section>
  );
}

export function TextSamples() {
  return (
    <Section title="文字">
      <Sample name="14 / 16">
        <GeneralText size="14" content="客户开发助手 14：外贸询盘与海关数据" />
        <GeneralText size="16" content="客户开发助手 16：外贸询盘与海关数据" />
      </Sample>
      <Sample name="text_2, brand_1, red_dark">
        <GeneralText size="14" color="text_2" content="最近一次联系：3 天前" />
        <GeneralText size="14" color="brand_1" content="查看全部 128 家公司" />
        <GeneralText size="14" color="red_dark" content="注销后数据无法恢复" />
      </Sample>
    </Section>
  );
}

const PRESSABLES: [string, GeneralPressableProps][] = [
  ['color', {}],
  ['opacity', {hoverType: 'opacity'}],
  ['shadow', {hoverType: 'shadow'}],
  ['disabled', {disabled: true}],
  ['hoverEnabled false', {hoverEnabled: false}],
];

export function PressableSamples() {
  const {Colors} = useThemeContext();
  return (
    <Section title="可按区域">
      {PRESSABLES.map(([name, props]) => (
        <Sample key={name} name={name}>
          <GeneralPressable {...props} style={[styles.card, {backgroundColor: Colors.BG_2}]}>
            {({pressed}) => <GeneralText content={pressed ? '按住了' : 'Müller Präzisionswerkzeuge GmbH'} />}
          </GeneralPressable>
        </Sample>
      ))}
    </Section>
  );
}

const BUTTONS: [string, Partial<NextStepButtonProps>][] = [
  ['default', {}],
  ['disabled', {disabled: true}],
  ['loading', {loading: true}],
  [
    'outlined',
    {
      backgroundColor: 'transparent',
      borderColor: palette.brand_1,
      textColor: palette.brand_1,
      text: '稍后再说',
    },
  ],
  ['small', {textSize: 14, paddingVertical: 8, borderRadius: 8, text: '保存'}],
];

export function ButtonSamples() {
  return (
    <Section title="按钮">
      {BUTTONS.map(([name, props]) => (
        <Sample key={name} name={name}>
          <NextStepButton onPress={nothing} {...props} />
        </Sample>
      ))}
    </Section>
  );
}

const INPUTS: [string, Partial<GeneralInputProps>][] = [
  ['required', {label: '公司名称', required: true, placeholder: '请输入公司名称'}],
  ['phone, code', {label: '手机号', type: 'phone', otpConfig: {text: '获取验证码', onPress: nothing}}],
  ['error', {label: '邮箱', showError: true, errorMessage: '请输入正确的邮箱地址', value: 'anna@'}],
  ['error without a text', {showError: true}],
  [
    'multiline',
    {label: '反馈', multiline: true, numberOfLines: 5, maxLength: 300, placeholder: '说说您的想法'},
  ],
  ['read-only, bg_2, centred', {editable: false, value: '只读', backgroundColor: 'bg_2', center: true}],
];

function LiveInput({value: start = '', ...props}: Partial<GeneralInputProps>) {
  const [value, setValue] = useState(start);
  return <GeneralInput {...props} value={value} onChangeText={setValue} />;
}

export function InputSamples() {
  const [code, setCode] = useState('');
  return (
    <Section title="输入框">
      {INPUTS.map(([name, props]) => (
        <Sample key={name} name={name}>
          <LiveInput {...props} />
        </Sample>
      ))}
      <Sample name="code: empty, half, full">
        <OtpInput value={code} onChangeText={setCode} />
        <OtpInput value="123" onChangeText={nothing} />
        <OtpInput value="123456" onChangeText={nothing} />
      </Sample>
    </Section>
  );
}

export function HeaderSamples() {
  const [hasActions, setHasActions] = useState(true);
  const actions = (
    <GeneralPressable aria-label="二维码" onPress={nothing} style={styles.action}>
      <QrCode />
    </GeneralPressable>
  );
  const long = '关于德国精密工具采购商的深度开发与后续跟进计划（第二季度）';
  return (
    <Section title="页头">
      <Sample name="title only" isWide>
        <GeneralMobileHeader title="会话" safeAreaTop={false} />
      </Sample>
      <Sample name="actions, subtitle, long title" isWide>
        <GeneralMobileHeader
          title={long}
          subtitle={<GeneralText color="text_2" content="来自 1 位询盘客户" />}
          backIcon={<LeftReturn />}
          rightActions={
            hasActions && (
              <>
                {actions}
                {actions}
              </>
            )
          }
          safeAreaTop={false}
        />
        <SampleButton text="切换右侧操作" onPress={() => setHasActions(!hasActions)} />
      </Sample>
      <Sample name="two lines" isWide>
        <GeneralMobileHeader title={long} titleNumberOfLines={2} safeAreaTop={false} />
      </Sample>
      <Sample name="custom content" isWide>
        <GeneralMobileHeader safeAreaTop={false} customContent={<GeneralText content="搜索会话" />} />
      </Sample>
    </Section>
  );
}

export function LoadingSamples() {
  return (
    <Section title="加载">
      <Sample name="inline">
        <View style={styles.area}>
          <LoadingComponent isModal={false} displayText="加载消息中..." />
        </View>
      </Sample>
    </Section>
  );
}

const TOASTS: [ToastKind, string][] = [
  ['success', '删除会话成功'],
  ['error', '网络错误，请稍后重试'],
  ['warning', '文件较大，上传可能需要几分钟，请不要关闭应用，也不要锁定屏幕'],
  ['info', '已复制'],
];

export function ToastButtons() {
  return TOASTS.map(([kind, text]) => (
    <SampleButton key={kind} text={`提示 ${kind}`} onPress={() => showToast(text, kind)} />
  ));
}

const styles = StyleSheet.create({
  color: {width: 64, gap: 4},
  swatch: {height: 32, borderRadius: 8, borderWidth: 1},
  small: {fontSize: 11},
  card: {padding: 16, borderRadius: 12, alignSelf: 'stretch'},
  action: {width: 32, height: 32, alignItems: 'center', justifyContent: 'center'},
  area: {height: 160, alignSelf: 'stretch'},
});
