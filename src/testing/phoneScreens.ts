// Plain data without imports: the walk in a browser reads it as well as the one on the Android halves.

/** A whole text, a label for screen readers or a placeholder; of several on the screen the first one counts. */
export type Name = string | RegExp;

/**
 * One thing that a user does, and what is there once the app has followed. A route that no press leads to is
 * opened by its name, from the screen that the step before has shown.
 */
export type Step = {shows: Name} & (
  {press: Name} | {type: string; into: Name} | {back: true} | {open: string} | {signInToInbox: true}
);

/** From the first screen to the tabs, with one answer on the way. */
export const WAY_IN: Step[] = [
  {press: '手机号登录', shows: '请输入手机号'},
  {open: 'InvitationCode', shows: '请输入邀请码'},
  {press: '申请邀请码', shows: '注册申请'},
  {press: '组织', shows: '请输入您的组织名称'},
  {press: '其他', shows: '请输入你了解到我们的渠道'},
  {type: '广交会', into: '请输入你了解到我们的渠道', shows: '提交申请'},
  {back: true, shows: '账号激活'},
  {open: 'Algo', shows: '算法公示说明'},
  {open: 'NotFound', shows: '页面未找到'},
  {open: 'LoginForm', shows: '请输入手机号'},
  {press: '用户协议', shows: /Tessaly.{20}/},
  {back: true, shows: '请输入手机号'},
  {type: '13800138000', into: '请输入手机号', shows: '下一步'},
  {press: '已阅读并同意用户协议和隐私政策', shows: '下一步'},
  {press: '下一步', shows: /^验证码已发送至/},
  {type: '123456', into: '验证码', shows: '输入问题'},
  {press: '添加附件', shows: '收起附件菜单'},
  {type: '蝶阀和球阀有什么区别', into: '输入问题', shows: '发送'},
  {press: '发送', shows: '点赞'},
];

const storedChat = (name: string): Step[] => [
  {press: '搜索', shows: '搜索对话'},
  {type: name, into: '搜索对话', shows: name},
  {press: name, shows: '点赞'},
  {back: true, shows: '搜索对话'},
  {press: '取消', shows: '搜索'},
];

/**
 * Every screen of the phone app, as the demonstration account meets it: ways from the first screen of each tab. The
 * walks look at every step's screen, and find the way back by themselves.
 */
export const VISITS: Record<string, Step[][]> = {
  对话: [
    storedChat('球阀报价单模板'),
    storedChat('CE 与 PED 认证流程'),
    storedChat('阀门漏水投诉处理'),
    storedChat('执行机构扭矩计算'),
    [
      {press: '德国球阀客户挖掘', shows: '打开潜客列表'},
      {press: '打开潜客列表', shows: '批量操作'},
    ],
    [
      {press: /^背调.*Ostermoor|^Ostermoor.*背调/, shows: '点赞'},
      {press: /^Ostermoor.* 背调报告\.md/, shows: '全屏'},
      {press: '全屏', shows: '导出'},
    ],
    [{press: /^剩余小鱼干 \d/, shows: '积分明细'}],
    [
      {press: '球阀报价单模板', shows: '未关联阿里TM'},
      {press: '未关联阿里TM', shows: '未关联阿里TM会话'},
    ],
    ...[
      {press: '创建分享链接', shows: '复制链接'},
      {press: '分享图片', shows: '分享图片预览'},
    ].map(way => [{press: '球阀报价单模板', shows: '点赞'}, {press: '分享', shows: /^已选择\d+条消息/}, way]),
    ...[
      {press: '点踩', shows: '虚假信息'},
      {press: '选择文字', shows: '文字选择'},
      {press: '删除', shows: '删除消息'},
    ].map(sheet => [{press: '球阀报价单模板', shows: '点赞'}, sheet]),
    [
      {press: '球阀报价单模板', shows: '点赞'},
      {open: 'ChatMenu', shows: '对话信息'},
      {open: 'CreditDetial', shows: '积分明细'},
    ],
  ],
  文件: [
    [
      {press: 'Ostermoor Rohrleitungsbau AG 背调报告.md', shows: '导出'},
      {press: '导出', shows: '保存为 PDF'},
    ],
    [
      {press: '搜索', shows: '按公司分组'},
      {press: '取消', shows: '搜索'},
    ],
    [{press: 'Ostermoor Rohrleitungsbau AG.tendata', shows: '下一页'}],
  ],
  潜客: [
    [
      {press: 'Silberbach Industrietechnik AG', shows: '详情信息'},
      {press: '详情信息', shows: '公司概况'},
      {press: '德国球阀客户挖掘', shows: '相关报告'},
    ],
    [
      {press: '标记为', shows: '创建新标签'},
      {press: '创建新标签', shows: '添加新标签'},
    ],
    [{press: '管理标签', shows: /^重命名/}],
    // Batch mode outlasts the visit, so this one is the tab's last.
    [
      {press: '批量操作', shows: '全选'},
      {press: '全选', shows: /^已选择 [1-9]/},
      {press: '标记为', shows: '确认添加'},
      {back: true, shows: '退出批量操作'},
      {press: '退出批量操作', shows: '管理标签'},
    ],
  ],
  邮件: [
    [
      {press: '切换邮箱', shows: 'sales@hengyuan-valve.example'},
      {press: 'sales@hengyuan-valve.example', shows: /^RFQ: 120/},
      {press: /^RFQ: 120/, shows: '附件 (3)'},
    ],
    [
      {press: '更多', shows: '管理邮箱'},
      {press: '管理邮箱', shows: '添加邮箱'},
      {press: '添加邮箱', shows: '请选择邮箱类型'},
    ],
  ],
  阿里TM: [
    [
      {press: '关闭', shows: '未登录国际站，登录后可查看询盘人'},
      {press: '搜索', shows: '搜索询盘人'},
      {press: '取消', shows: '未登录国际站'},
      {press: '未登录国际站', shows: '请在下方国际站完成登录'},
      {signInToInbox: true, shows: 'Bob'},
      {press: '已登录国际站', shows: '退出登录'},
    ],
    [
      {press: 'Bob', shows: '输入消息'},
      {type: 'Our price is US$ 9', into: '输入消息', shows: '发送'},
      {press: '发送', shows: 'Our price is US$ 9'},
      {press: '添加附件', shows: '相册'},
      {press: 'Bob 客户信息', shows: '买家标签'},
      {back: true, shows: '聊天信息'},
      {press: '聊天信息', shows: '查找聊天记录'},
      {press: '查找聊天记录', shows: '输入关键字以搜索'},
      {type: 'price', into: '搜索聊天内容', shows: 'Our price is US$ 9'},
      {press: 'Our price is US$ 9', shows: '打开Tessaly对话'},
      {press: '打开Tessaly对话', shows: '已关联阿里TM'},
      {press: '已关联阿里TM', shows: '关联的 阿里TM 会话'},
    ],
  ],
  我的: [
    [{press: '个人资料', shows: '请输入昵称'}],
    [
      {press: '账号与安全', shows: '138******00'},
      {press: '手机号', shows: '验证当前手机号'},
      {press: '获取验证码', shows: /^\d+s$/},
      {type: '123456', into: '请输入验证码', shows: '下一步'},
      {press: '下一步', shows: '绑定新手机号'},
    ],
    [
      {press: '账号与安全', shows: '注销账号'},
      {press: '注销账号', shows: '手机验证'},
      {type: '123456', into: '请输入手机验证码', shows: '确认注销'},
      {press: '确认注销', shows: '自动续费仍在生效'},
      {press: '订阅管理', shows: '取消订阅'},
    ],
    [
      {press: '关于Tessaly', shows: '版本更新'},
      {press: '服务条款', shows: /Tessaly.{20}/},
      {back: true, shows: '功能介绍'},
      {press: '功能介绍', shows: '版本 1.5.25'},
      {press: '版本 1.5.25', shows: '长报告打开更快'},
    ],
    [
      {press: '关于Tessaly', shows: '版本更新'},
      {press: '隐私政策', shows: '我们收集什么'},
      {open: 'ComplaintGuideline', shows: '投诉指引'},
      {open: 'Storage', shows: '存储空间'},
    ],
    [{press: '我共享的链接', shows: /^共享于/}],
  ],
};
