import {Asset} from 'expo-asset';
import {useState} from 'react';
import {getLocalImageSource} from '@/core/images';
import {ImagePreviewModal} from '@/markdown/ImagePreviewModal';
import {MessageSelections} from '@/messages/MessageSelections';
import {ThinkingPanel} from '@/messages/ThinkingPanel';
import type {ChatMessage, InterruptPayload, InterruptResumeValue} from '@/state/chat/types';
import {Sample, SampleButton, Section} from '../kit/Section';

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

const PROMPTS: [string, InterruptPayload][] = [
  ['未回答', companies],
  ['选了一项', {...companies, resume_value: answer('selection', 0)}],
  ['写了别的', {...companies, resume_value: answer('text_input', '先查汉堡的几家，再查慕尼黑的')}],
  ['换一批', {...companies, resume_value: answer('reject', null)}],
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
  return (
    <Section title="工作步骤">
      {PANELS.map(([name, message]) => (
        <Sample key={name} name={name} isWide>
          <ThinkingPanel message={message} />
        </Sample>
      ))}
    </Section>
  );
}

/** Questions of the assistant, open and answered. */
export function PromptSamples() {
  return (
    <Section title="反问">
      {PROMPTS.map(([name, payload]) => (
        <Sample key={name} name={name} isWide>
          <MessageSelections
            index={0}
            message_id={902}
            chat_id={12}
            payload={payload}
            setMessages={() => undefined}
          />
        </Sample>
      ))}
    </Section>
  );
}

/** The viewer takes addresses of the web, so a picture of the app is named as the page itself would ask for it. */
const addressOf = (path: string) =>
  new URL(Asset.fromModule(getLocalImageSource(path) as number).uri, globalThis.location.href).href;

const PICTURES = {看图: () => addressOf('splash.png'), 看坏图: () => 'data:image/png;base64,AAAA'};

export function PreviewSamples() {
  const [shown, setShown] = useState<string | null>(null);
  return (
    <Section title="图片预览">
      {Object.entries(PICTURES).map(([name, getAddress]) => (
        <SampleButton key={name} text={name} onPress={() => setShown(getAddress())} />
      ))}
      <ImagePreviewModal
        visible={shown !== null}
        imageUrl={shown ?? ''}
        onClose={() => setShown(null)}
        isMobile
      />
    </Section>
  );
}
