import {useState} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import type {ChatMessage, InterruptPayload, InterruptResumeValue} from '@/chat/types';
import {NextStepButton} from '@/ui/NextStepButton';
import {ImagePreviewModal} from '../ImagePreviewModal';
import {MessageSelections} from '../MessageSelections';
import {ThinkingPanel} from '../ThinkingPanel';
import {picture} from './texts';

const secondsAgo = (seconds: number) => new Date(Date.now() - seconds * 1000).toISOString();

const answer = (type: InterruptResumeValue['type'], value: string | number | null): InterruptResumeValue => ({
  type,
  value,
  approval_id: null,
  remember_today: false,
  resume_at: '2026-01-05T08:30:00.000Z',
});

const companies: InterruptPayload = {
  message: '找到 3 家匹配的公司，要查哪一家的海关数据？',
  options: [
    {
      label: 'Nordwind Armaturen und Industrietechnik GmbH & Co. KG',
      value: 0,
      credit: 30,
      tags: {country: '德国', trade_count: 128},
    },
    {label: 'B Ltd', value: 1, credit: 1200, tags: {country: '英国', trade_count: 5}},
    {label: '都不是', value: 2},
  ],
  allow_text_input: true,
  allow_reject: true,
  allow_remember_today: true,
};

const PROMPTS: InterruptPayload[] = [
  companies,
  {...companies, resume_value: answer('selection', 0)},
  {...companies, resume_value: answer('text_input', '先查汉堡的几家，再查慕尼黑的')},
  {...companies, resume_value: answer('reject', null)},
];

const STATUS = `分析需求
读取资料
---
确认公司
<interrupt index=0/>
---
搜索公司
::已找到 **12** 家公司，其中 3 家有采购记录
<ContentMd>
### 初步结论

采购集中在**第二季度**。
</ContentMd>
查询海关数据
正在读取 2025 年的提单`;

const base: ChatMessage = {
  id: 902,
  type: 'SYSTEM',
  status: STATUS,
  interrupts: [{message: '是这家吗？', options: [], resume_value: answer('text_input', '是')}],
};

const PANELS: [string, ChatMessage][] = [
  ['进行中', {...base, id: 901, thinking: true, created_at: secondsAgo(12)}],
  ['已完成', {...base, status: `${STATUS}\n+++`, message: '结论', thinking_seconds: 41}],
  ['已停止', {...base, id: 903, type: 'CANCELLED'}],
];

/** The assistant's working steps in every state. */
export function ThinkingSamples() {
  return PANELS.map(([name, message]) => (
    <View key={name} style={styles.card}>
      <Text style={styles.name}>{name}</Text>
      <ThinkingPanel message={message} />
    </View>
  ));
}

/** Questions of the assistant, open and answered. */
export function PromptSamples() {
  return PROMPTS.map((payload, index) => (
    <View key={index} style={styles.card}>
      <MessageSelections
        index={0}
        message_id={902}
        chat_id={12}
        payload={payload}
        setMessages={() => undefined}
      />
    </View>
  ));
}

const PICTURES = {看图: picture(4000, 3000, '#40d2bf'), 看坏图: 'https://localhost:1/missing.png'};

export function PreviewSamples() {
  const [shown, setShown] = useState<string | null>(null);
  return (
    <View style={styles.card}>
      {Object.entries(PICTURES).map(([name, address]) => (
        <NextStepButton
          key={name}
          text={name}
          textSize={14}
          paddingVertical={8}
          onPress={() => setShown(address)}
        />
      ))}
      <ImagePreviewModal
        visible={shown !== null}
        imageUrl={shown ?? ''}
        onClose={() => setShown(null)}
        isMobile
      />
    </View>
  );
}

const styles = StyleSheet.create({
  card: {width: '100%', gap: 12, padding: 16, borderRadius: 16, backgroundColor: '#fff'},
  name: {fontSize: 12, color: '#6b7480'},
});
