import {useEffect, useState} from 'react';
import {Animated, KeyboardAvoidingView, Pressable, ScrollView, StyleSheet, Text, View} from 'react-native';
import Svg, {Circle, Path} from 'react-native-svg';
import {ROUTES} from '@/core/constants';
import {isPureWeb} from '@/core/platform';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralInput} from '@/ui/controls/GeneralInput';
import {GeneralMobileHeader} from '@/ui/layout/GeneralMobileHeader';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {LeftReturn} from '@/ui/icons';
import {NextStepButton} from '@/ui/controls/NextStepButton';
import {TapAwayView} from '@/ui/layout/TapAwayView';
import {useInsets} from '@/ui/useInsets';
import type {MobileNavigation} from '@/navigation/navigate';
import {isApplicantKnown} from '@/state/login/application';
import {USER_TYPES, type UserType} from '@/state/login/userTypes';
import {useLoginContext} from '@/state/login/LoginProvider';
import {FieldLabel} from '@/ui/controls/FieldLabel';
import {palette} from '@/ui/tokens';

const OTHER_CHANNEL = '其他';
const CHANNEL_ROWS = [
  ['小红书', '抖音', '朋友推荐'],
  ['搜索引擎', '应用商店', OTHER_CHANNEL],
] as const;

/** The application for access of somebody without an invitation code. */
export function Registration({navigation}: {navigation?: MobileNavigation}) {
  const {bottom} = useInsets();
  const openPath = useSimpleNavigation(router => router.navigate);
  const isAccepted = useLoginContext(login => login.submitSuccess);

  const goBack = () => (navigation ? navigation.goBack() : openPath(ROUTES.LOGIN));

  return (
    <KeyboardAvoidingView behavior="padding" style={styles.page}>
      <GeneralMobileHeader
        title={isAccepted ? '提交成功' : '注册申请'}
        backIcon={<LeftReturn />}
        onBackPress={goBack}
        blur={!isPureWeb()}
        safeAreaTop={!isPureWeb()}
      />
      <ScrollView
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="on-drag"
        contentContainerStyle={[styles.column, {paddingBottom: 24 + bottom}]}
      >
        {isAccepted ? <Accepted /> : <Questions />}
      </ScrollView>
    </KeyboardAvoidingView>
  );
}

function Questions() {
  const {Colors} = useThemeContext();
  const login = useLoginContext();
  // Decided once: the field must not go away under what is typed.
  const [asksForContact] = useState(() => !isApplicantKnown(login));
  const isBlocked =
    login.submitting || !login.sourceChannel || (asksForContact && !login.applicantContact.trim());
  return (
    <TapAwayView style={styles.questions}>
      <Text role="heading" style={[styles.heading, {color: Colors.TEXT_1}]}>
        🎩 欢迎，先行者！
      </Text>
      <Text style={[styles.text, {color: Colors.TEXT_2}]}>
        感谢您对我们的智能外贸助手产生兴趣。我们目前正处于限量邀请内测阶段，旨在与最专业的外贸伙伴共同打磨产品。
      </Text>
      <Text style={[styles.text, {color: Colors.TEXT_2}]}>
        完成以下问卷，将帮助我们了解您是否是我们的“天使用户”。审核通过后，我们将把珍贵的内测邀请码发送至您的邮箱或手机号。
      </Text>
      {asksForContact && (
        <GeneralInput
          label="手机号或邮箱"
          required
          placeholder="请输入您的手机号或邮箱地址"
          keyboardType="email-address"
          autoCorrect={false}
          value={login.applicantContact}
          onChangeText={login.setApplicantContact}
        />
      )}
      <Labelled label="用户类型">
        <UserTypeSwitch value={login.userType} onChange={login.setUserType} />
      </Labelled>
      {login.userType === 'organization' && (
        <>
          <GeneralInput
            label="组织名称"
            placeholder="请输入您的组织名称"
            value={login.organizationName}
            onChangeText={login.setOrganizationName}
          />
          <GeneralInput
            label="您的职位"
            placeholder="请输入您的职位"
            value={login.jobTitle}
            onChangeText={login.setJobTitle}
          />
        </>
      )}
      <GeneralInput
        label="使用目的"
        placeholder="请简单描述一下您打算如何使用Tessaly"
        multiline
        numberOfLines={5}
        maxLength={300}
        value={login.purpose}
        onChangeText={login.setPurpose}
      />
      <Labelled label="您从哪里了解到我们？">
        <ChannelChips value={login.sourceChannel} onChange={login.setSourceChannel} />
      </Labelled>
      <NextStepButton
        text="提交申请"
        loading={login.submitting}
        loadingText="提交中…"
        disabled={isBlocked}
        backgroundColor={isBlocked ? Colors.BRAND_6 : undefined}
        textColor={isBlocked ? Colors.TEXT_1 : undefined}
        onPress={login.handleSubmitRegistration}
      />
    </TapAwayView>
  );
}

function Labelled({label, children}: {label: string; children: React.ReactNode}) {
  return (
    <View style={styles.labelled}>
      <FieldLabel text={label} required />
      {children}
    </View>
  );
}

function UserTypeSwitch({value, onChange}: {value: UserType; onChange: (type: UserType) => void}) {
  const {Colors} = useThemeContext();
  const [trackWidth, setTrackWidth] = useState(0);
  const [position] = useState(() => new Animated.Value(value === 'individual' ? 0 : 1));

  useEffect(() => {
    Animated.spring(position, {
      toValue: value === 'individual' ? 0 : 1,
      tension: 100,
      friction: 10,
      useNativeDriver: false,
    }).start();
  }, [value, position]);

  const half = trackWidth / 2;
  return (
    <View
      role="radiogroup"
      aria-label="用户类型"
      style={[styles.track, {backgroundColor: Colors.BG_3}]}
      onLayout={event => setTrackWidth(event.nativeEvent.layout.width)}
    >
      <Animated.View
        style={[
          styles.slider,
          {backgroundColor: Colors.BRAND_1, width: half || '50%'},
          {transform: [{translateX: Animated.multiply(position, half)}]},
        ]}
      />
      {USER_TYPES.map(({type, label}) => {
        const isChosen = type === value;
        return (
          <Pressable
            key={type}
            role="radio"
            aria-checked={isChosen}
            onPress={() => onChange(type)}
            style={styles.segment}
          >
            <Text style={[styles.segmentText, isChosen ? styles.chosenText : {color: Colors.TEXT_1}]}>
              {label}
            </Text>
          </Pressable>
        );
      })}
    </View>
  );
}

/** A named channel is stored by its label; "其他" by what is typed after it. */
function ChannelChips({value, onChange}: {value: string; onChange: (channel: string) => void}) {
  const {Colors} = useThemeContext();
  const [chosen, setChosen] = useState(() =>
    value && !CHANNEL_ROWS.flat().some(label => label === value) ? OTHER_CHANNEL : value,
  );
  return (
    <>
      {CHANNEL_ROWS.map(row => (
        <View key={row[0]} style={styles.chips}>
          {row.map(label => {
            const isChosen = label === chosen;
            return (
              <GeneralPressable
                key={label}
                aria-pressed={isChosen}
                onPress={() => {
                  setChosen(label);
                  onChange(label === OTHER_CHANNEL ? '' : label);
                }}
                style={[styles.chip, {backgroundColor: isChosen ? Colors.BRAND_1 : Colors.BG_3}]}
              >
                <Text style={[styles.chipText, {color: isChosen ? palette.white : Colors.TEXT_1}]}>
                  {label}
                </Text>
              </GeneralPressable>
            );
          })}
        </View>
      ))}
      {chosen === OTHER_CHANNEL && (
        <GeneralInput placeholder="请输入你了解到我们的渠道" value={value} onChangeText={onChange} />
      )}
    </>
  );
}

function Accepted() {
  const {Colors} = useThemeContext();
  return (
    <View style={styles.accepted}>
      <AcceptedPicture color={Colors.BRAND_1} />
      <Text role="heading" style={[styles.heading, {color: Colors.TEXT_1}]}>
        提交成功
      </Text>
      <Text style={[styles.text, styles.centered, {color: Colors.TEXT_2}]}>
        请耐心等待审核结果。审核通过后，您将会收到附带邀请码的邮件提醒。
      </Text>
    </View>
  );
}

/** A four-pointed star around a centre. */
const star = (x: number, y: number, reach: number) => {
  const waist = reach / 4;
  const points = [
    [0, -reach],
    [waist, -waist],
    [reach, 0],
    [waist, waist],
    [0, reach],
    [-waist, waist],
    [-reach, 0],
    [-waist, -waist],
  ];
  return `M${points.map(([dx = 0, dy = 0]) => `${x + dx} ${y + dy}`).join('L')}Z`;
};

function AcceptedPicture({color}: {color: string}) {
  return (
    <Svg width={140} height={120} viewBox="0 0 140 120">
      <Circle cx={70} cy={60} r={40} fill={color} />
      <Path
        d="m53 61 12 12 23-25"
        fill="none"
        stroke={palette.white}
        strokeWidth={7}
        strokeLinecap="round"
        strokeLinejoin="round"
      />
      <Path d={star(20, 34, 9) + star(120, 26, 11) + star(126, 84, 7) + star(16, 88, 6)} fill={color} />
    </Svg>
  );
}

const styles = StyleSheet.create({
  page: {flex: 1, backgroundColor: palette.bg_1},
  column: {
    width: '100%',
    maxWidth: 560,
    alignSelf: 'center',
    flexGrow: 1,
    paddingHorizontal: 24,
    paddingTop: 16,
  },
  questions: {flexGrow: 1, gap: 20},
  heading: {fontSize: 20, lineHeight: 28, fontWeight: 'bold', textAlign: 'center'},
  text: {fontSize: 14, lineHeight: 22},
  centered: {textAlign: 'center'},
  labelled: {gap: 8},
  track: {height: 44, borderRadius: 16, flexDirection: 'row', overflow: 'hidden'},
  slider: {position: 'absolute', top: 0, bottom: 0, left: 0, borderRadius: 16},
  segment: {flex: 1, alignItems: 'center', justifyContent: 'center'},
  segmentText: {fontSize: 16, lineHeight: 20},
  chosenText: {fontWeight: 'bold', color: palette.white},
  chips: {flexDirection: 'row', gap: 8},
  chip: {flex: 1, minHeight: 44, borderRadius: 12, alignItems: 'center', justifyContent: 'center'},
  chipText: {fontSize: 14, lineHeight: 20},
  accepted: {flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: 16, paddingBottom: 80},
});
