export {AliPay, AliTM, Ellipse4, Linkedin, Shape, WechatPay} from './marks';
export {
  ArrowExpand,
  ArrowLeftMd,
  ArrowRightMd,
  DoubleRightArrow,
  Download,
  LeftReturn,
  PopoverArrow,
  RightTopCircle,
  ShareIOSExport,
  Sharing,
} from './arrows';
export {
  Check,
  CheckBox,
  CheckBoxChecked,
  Copy,
  DeleteLine,
  FailedIcon,
  Filter,
  ModalClose,
  SearchMagnifyingGlass,
  ThinkingFinished,
  TrashEmpty,
} from './actions';
export {DetailList, Label, LabelPlus, ListAdd, ListUnordered, SelectMultiple, SortAscending} from './lists';
export {
  Box04,
  Building04,
  ChatCircle,
  DesktopClient,
  DoubleQuotes,
  DownloadDesktop,
  FileBlank,
  FileEdit,
  Gift,
  Global,
  Mail,
  Phone,
  QrCode,
  Report,
  ShieldCheck,
  Sparkle,
} from './objects';
export {Contact, Crown, Team, TeamSelected, User01, UserAdd, UserStar} from './people';
export {
  DoubleFishCoin,
  ExtraFishCoin,
  FishCoin,
  FishCoinPlus,
  FishCoinUnderline,
  FishHook,
  InviteGift,
  TripleFishCoin,
  UnlimitedFishCoin,
  UnlimitedFishCoinShining,
} from './fishCoins';
export {Return} from './Return';
export type {Icon, IconProps} from './types';
