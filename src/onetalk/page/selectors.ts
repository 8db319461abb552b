// All that the scripts know of the markup of the inbox page. The page is somebody else's and changes
// without notice: when it does, this is the file to mend. The misspelt names are the page's own.

export const ACCOUNT = {
  loginForm: '.sign-in-form-pc',
  label: '.icon-tip p',
};

export const LIST = {
  frame: '#talk-tm-iframe',
  container: '#im-list',
  /** In the order in which they are tried. */
  sizers: ['#dnd-auto-sizer', '#main-auto-sizer'],
  row: '.contact-item-container',
  selectedRow: '.contact-item-container.selected',
};

export const ROW = {
  lastMessage: '.latest-msg',
  readStatus: '.read-status',
  time: '.contact-time',
  flag: '.country-flag',
  levelIcon: '.level-tag-icon',
  tagList: '.tag-list',
  tag: '.tag-item',
};

export const ROW_ATTRIBUTE = {
  cid: 'data-cid',
  buyerId: 'data-ali-id',
  name: 'data-name',
  lastMessageId: 'data-lastmsg-id',
  modifyTime: 'data-modify-time',
  unreadCount: 'data-unread-count',
};

/** Part of the id of every group's conversation. */
export const GROUP_MARK = 'PNM';

export const MESSAGE_CLASS = 'message-item-wrapper';

export const CHAT = {
  scroller: '.message-container .common-load-more',
  message: `.message-container .${MESSAGE_CLASS}`,
};

export const MESSAGE = {
  fromBuyer: '.item-left',
  fromSeller: '.item-right',
  time: '.item-base-info:last-child span',
  sender: '.item-base-info .name',
  text: '.session-rich-content.text',
  translation: '.session-translate .translate-result .target-content',
  richContent: '.session-rich-content',
  /** A picture that is still being uploaded has an address that only this page can open. */
  comingPicture: 'img[src^="blob:"]',
  line: 'div[view-name="LinearLayout"]',
  media: '.session-rich-content.media',
  file: '.session-rich-content.media .im-unify-service-card.inquiry-file-item',
  fileName: '.file-name',
  fileSize: '.file-size',
  fileAddress: '[data-need-attachment-scan]',
  card: '[data-expinfo]',
  productCard: '.session-rich-content [data-expinfo]',
  orderEvent: '.dx-event-node[data-dx-event-datasource]',
};

export const MESSAGE_ATTRIBUTE = {
  clickInfo: 'data-clkinfo',
  fileInfo: 'data-query',
  fileAddress: 'data-need-attachment-scan',
  cardInfo: 'data-expinfo',
  cardAddress: 'data-original',
  orderEvent: 'data-dx-event-datasource',
};

export const MSG_TYPE_NORMAL = 1;
export const MSG_TYPE_INQUIRY_CARD = 50;
export const MSG_TYPE_ORDER_CARD = 59;
export const MSG_TYPE_IMAGE = 60;
export const MSG_TYPE_FILE = 61;
export const MSG_TYPE_VIDEO = 62;
export const MSG_TYPE_PRODUCT_OR_RECOMMEND_CARD = 2000;
export const MSG_TYPE_CATALOG = 2008;

export const CARD_NAME = {product: 'product_card_single', recommendation: 'product_card_more'};

export const EDITOR = {
  field: '.send-textarea',
  send: '.send-tool-button',
  sendPicture: '.im-next-btn-primary.im-next-dialog-btn',
};

export const TRANSFER = {
  link: '[data-action-key="onemessage.sys.imtransfer.assignaction.oldseller.tobuyer"]',
  panel: '.icbu-im-im-history .im-history-wrapper .im-history-inner',
  loading: '.loading-wrapper',
  scroller: '.common-load-more',
  message: `.${MESSAGE_CLASS}`,
};

/** The page has had several forms of this card. Each list is tried in its order. */
export const CUSTOMER = {
  cards: ['.customer-info-card', '.base-information-form', '#customer-info-section'],
  items: ['.base-information-form-item', '[data-field]'],
  labels: ['.label', '.form-item-label', '.label-text', '.base-information-form-item-label'],
  values: [
    '.content',
    '.form-item-content',
    '.value',
    '.form-item-value',
    '.base-information-form-item-content',
  ],
  country: '.country-flag-label',
};

export const CUSTOMER_LABEL = {
  companyName: /公司名称|company name/i,
  email: /邮箱|email/i,
  registrationTime: /注册时间|registration time/i,
  buyerTags: /买家标签|buyer tag/i,
};

export const ACTIVITY = {
  card: '.alicrm-customer-behavioral-card',
  summary: '.alicrm-customer-behavioral-card-last-behavior',
  summaryRow: '.alicrm-customer-behavioral-card-last-behavior-count-content-item',
  productViews: '.product-visit .count',
  validInquiries: '.inquiries-count .count',
  validRfqs: '.availble-rfq .count',
  loginDays: '.landing-days .count',
  spamInquiries: '.trash-inquires .count',
  blacklisted: '.add-blacklist .count',
  details: '.alicrm-customer-behavioral-card-last-behavior-secondary-container',
  searches: '.alicrm-customer-behavioral-card-recent-behavior-search .content',
  industries: '.alicrm-customer-behavioral-card-purchase-industry .content',
  inquiryPictures: '.alicrm-customer-behavioral-card-recent-inquries .content img',
  total: '.alicrm-customer-behavioral-card-total-business .item.indicator',
  count: '.count',
};
