import {useState} from 'react';
import {ScrollView, StyleSheet, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralInput} from '@/ui/controls/GeneralInput';
import {GeneralModal, type GeneralModalProps} from '@/ui/layers/GeneralModal';
import {GeneralPopover} from '@/ui/layers/GeneralPopover';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {GeneralText} from '@/ui/GeneralText';
import {GeneralHorizontalScrollView} from '@/ui/layout/HorizontalScroller';
import {LoadingComponent} from '@/ui/states/LoadingComponent';
import {LoadingModal} from '@/ui/layers/LoadingModal';
import {MobileWebView} from '@/ui/layers/MobileWebView';
import type {PopoverPlacement} from '@/ui/layers/popoverPosition';
import {palette} from '@/ui/tokens';
import {ToastButtons} from './controls';
import {Sample, SampleButton, Section} from './Section';

const text = '永久删除对话后，聊天记录、相关文件与分析报告都无法恢复。';

const DIALOGS: [string, Partial<GeneralModalProps>][] = [
  ['确认', {type: 'confirm', title: '永久删除对话', description: text, confirmButtonColor: palette.red}],
  ['单按钮', {title: '绑定邮箱', titleCenter: true, singleButton: true, description: text}],
  ['不可关闭', {title: '处理中', closable: false, confirmText: '处理中...', confirmDisabled: true}],
  ['玻璃', {title: '玻璃', glass: true, description: text}],
  ['半屏', {title: '选择方式', fromBottom: true, singleButton: true, description: text}],
  [
    '长内容',
    {
      title: '长内容',
      fromBottom: true,
      disableContentTouchDismiss: true,
      formContent: (
        <ScrollView>
          {Array.from({length: 60}, (_, line) => (
            <GeneralText key={line} content={`第 ${line + 1} 行`} style={{lineHeight: 28}} />
          ))}
        </ScrollView>
      ),
    },
  ],
];

function DialogSample({name, ...props}: Partial<GeneralModalProps> & {name: string}) {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <SampleButton text={name} onPress={() => setIsOpen(true)} />
      <GeneralModal {...props} visible={isOpen} onClose={() => setIsOpen(false)} />
    </>
  );
}

/** A sheet with a field, and a second dialog and toasts above it. */
function NameSheet() {
  const [isOpen, setIsOpen] = useState(false);
  const [name, setName] = useState('德国采购商');
  return (
    <>
      <SampleButton text="编辑名称" onPress={() => setIsOpen(true)} />
      <GeneralModal
        visible={isOpen}
        onClose={() => setIsOpen(false)}
        fromBottom
        title="编辑对话名称"
        confirmText="保存"
        confirmDisabled={!name}
        onConfirm={() => setIsOpen(false)}
        formContent={
          <View style={styles.column}>
            <GeneralInput autoFocus value={name} onChangeText={setName} />
            <View style={styles.row}>
              <ToastButtons />
              <DialogSample name="第二层" type="confirm" title="放弃修改？" />
            </View>
          </View>
        }
      />
    </>
  );
}

export function DialogSamples() {
  return (
    <Section title="对话框">
      {DIALOGS.map(([name, props]) => (
        <DialogSample key={name} name={name} {...props} />
      ))}
      <NameSheet />
      <ToastButtons />
    </Section>
  );
}

const PLACEMENTS: PopoverPlacement[] = ['bottom-start', 'bottom', 'bottom-end', 'top', 'left', 'right-start'];

function Menu({placement}: {placement: PopoverPlacement}) {
  const {Colors} = useThemeContext();
  const [isOpen, setIsOpen] = useState(false);
  return (
    <GeneralPopover
      visible={isOpen}
      onOpenChange={setIsOpen}
      placement={placement}
      contentStyle={[styles.menu, {backgroundColor: Colors.BG_1, borderColor: Colors.BORDER_1}]}
      content={['按时间排序', '按国家排序', '按规模排序'].map(choice => (
        <GeneralPressable key={choice} style={styles.choice} onPress={() => setIsOpen(false)}>
          <GeneralText size="14" content={choice} />
        </GeneralPressable>
      ))}
    >
      <SampleButton text={placement} onPress={() => setIsOpen(!isOpen)} />
    </GeneralPopover>
  );
}

export function PopoverSamples() {
  return (
    <Section title="弹出菜单">
      {PLACEMENTS.map(placement => (
        <Menu key={placement} placement={placement} />
      ))}
    </Section>
  );
}

const COLUMNS = [
  '采购商',
  '供应商',
  '产品',
  '重量',
  '金额',
  '目的港',
  '日期',
  '海关编码',
  '贸易方式',
  '原产国',
];

function Table({rows}: {rows: number}) {
  return (
    <View>
      {Array.from({length: rows}, (_, row) => (
        <View key={row} style={styles.row}>
          {COLUMNS.map(column => (
            <GeneralText key={column} content={`${column} ${row + 1}`} style={styles.cell} />
          ))}
        </View>
      ))}
    </View>
  );
}

const SCROLLERS = [
  {name: "pinned to the window's middle", rows: 24},
  {name: 'centred', rows: 4, stickyButtons: false},
  {name: 'scrolling off', rows: 2, scrollEnabled: false},
];

export function ScrollerSamples() {
  return (
    <Section title="横向滚动">
      {SCROLLERS.map(({name, rows, ...props}) => (
        <Sample key={name} name={name} isWide>
          <GeneralHorizontalScrollView {...props}>
            <Table rows={rows} />
          </GeneralHorizontalScrollView>
        </Sample>
      ))}
    </Section>
  );
}

type Cover = 'page' | 'loading' | 'white' | null;

export function FullScreenSamples() {
  const [cover, setCover] = useState<Cover>(null);
  const showFor2s = (next: Cover) => {
    setCover(next);
    setTimeout(() => setCover(null), 2000);
  };
  return (
    <Section title="全屏">
      <SampleButton text="网页" onPress={() => setCover('page')} />
      <SampleButton text="加载 2 秒" onPress={() => showFor2s('loading')} />
      <SampleButton text="白屏 2 秒" onPress={() => showFor2s('white')} />
      <MobileWebView
        visible={cover === 'page'}
        onClose={() => setCover(null)}
        url={globalThis.location?.href ?? ''}
      />
      <LoadingComponent visible={cover === 'loading'} />
      <LoadingModal visible={cover === 'white'} onLeave={() => setCover(null)} />
    </Section>
  );
}

const styles = StyleSheet.create({
  column: {gap: 12},
  row: {flexDirection: 'row', flexWrap: 'wrap', gap: 8},
  menu: {
    minWidth: 160,
    padding: 4,
    borderRadius: 12,
    borderWidth: 1,
    boxShadow: '0 4px 16px rgba(0, 0, 0, 0.12)',
  },
  choice: {padding: 12, borderRadius: 8},
  cell: {width: 160, lineHeight: 32},
});
