import {Dimensions} from 'react-native';
import {clamp} from '@/core/clamp';

export type ThemeName = 'light' | 'dark';

const lightDesignedColor = {
  yellow: 'rgba(255, 203, 62, 1)',
  yellow_2: 'rgba(255, 203, 62, 0.2)',
  red: 'rgba(255, 0, 0, 1)',
  red_dark: 'rgba(211, 47, 47, 1)',
  red_thumbs_down: 'rgba(255, 0, 0, 0.08)',
  brand_1: 'rgba(64, 210, 191, 1)',
  brand_6: 'rgba(64, 210, 191, 0.5)',
  brand_10: 'rgba(64, 210, 191, 0.1)',
  text_1: 'rgba(45, 54, 68, 1)',
  text_2: 'rgba(45, 54, 68, 0.5)',
  text_3: 'rgba(45, 54, 68, 0.3)',
  text_6: '#303A4A',
  bg_hover: 'rgba(241, 243, 245, 1)',
  bg_hover_new: 'rgba(154, 177, 199, 0.12)',
  bg_1: 'rgba(255, 255, 255, 1)',
  bg_2: 'rgba(249, 250, 251, 1)',
  bg_3: 'rgba(239, 242, 245, 1)',
  bg_modal: 'rgba(0, 0, 0, 0.15)',
  border_1: 'rgba(15, 17, 21, 0.08)',
  border_2: 'rgba(15, 17, 21, 0.12)',
  glass_1: 'rgba(255, 255, 255, 0.8)',
  glass_2: 'rgba(249, 250, 251, 0.8)',
  ali_1: 'rgba(83, 105, 215, 1)',
  ali_7: 'rgba(83, 105, 215, 0.7)',
  ali_8: 'rgba(83, 105, 215, 0.3)',
  ali_10: 'rgba(83, 105, 215, 0.1)',
  link_1: '#008EFF',
  credit_blue: '#7190FF',
  pink: '#FC83BC',
  basic_blue: '#7190FF',
  discount_orange: '#FF6637',
} as const;

export type DesignedColorKey = keyof typeof lightDesignedColor;

/** The palette. The dark table lacks six of the light keys. */
export const designedColor: Readonly<{
  light: Readonly<Record<DesignedColorKey, string>>;
  dark: Readonly<Partial<Record<DesignedColorKey, string>>>;
}> = {
  light: lightDesignedColor,
  dark: {
    yellow: 'rgba(255, 203, 62, 1)',
    red: 'rgba(255, 0, 0, 1)',
    brand_1: 'rgba(237, 117, 255, 1)',
    brand_6: 'rgba(237, 117, 255, 0.5)',
    brand_10: 'rgba(237, 117, 255, 0.1)',
    text_1: 'rgba(255, 255, 255, 1)',
    text_2: 'rgba(255, 255, 255, 0.5)',
    text_3: 'rgba(255, 255, 255, 0.3)',
    text_6: 'rgba(255, 255, 255, 0.1)',
    bg_hover: 'rgba(47, 47, 49, 1)',
    bg_hover_new: 'rgba(47, 47, 49, 0.12)',
    bg_1: 'rgba(34, 34, 43, 1)',
    bg_2: 'rgba(19, 18, 32, 1)',
    bg_3: 'rgba(3, 3, 21, 1)',
    bg_modal: 'rgba(43, 71, 78, 0.15)',
    border_1: 'rgba(250, 252, 255, 0.16)',
    border_2: 'rgba(250, 252, 255, 0.12)',
    glass_1: 'rgba(34, 34, 43, 0.8)',
    glass_2: 'rgba(19, 18, 32, 0.8)',
    ali_1: 'rgba(83, 105, 215, 1)',
    ali_8: 'rgba(83, 105, 215, 0.3)',
    ali_10: 'rgba(83, 105, 215, 0.1)',
    pink: '#FC83BC',
    basic_blue: '#7190FF',
    discount_orange: '#FF6637',
  },
};

const lightColorToken = {
  primary: 'rgba(64, 210, 191, 1)',
  primaryDisabled: 'rgba(64, 210, 191, 0.3)',
  primaryDeep: 'rgba(92, 105, 133, 1)',
  secondary: 'rgba(239, 242, 245, 1)',
  black: 'rgba(15, 17, 21, 1)',
  white: 'rgba(255, 255, 255, 1)',
  placeholder: 'rgba(15, 17, 21, 0.5)',
  navigationSelected: 'rgba(241, 243, 245, 1)',
  lastMessage: 'rgba(15, 17, 21, 0.5)',
  messageBubble: 'rgba(239, 242, 245, 1)',
  icon: 'rgba(67, 77, 93, 1)',
  login_bg: 'rgba(249, 250, 251, 1)',
  login_card: 'rgba(255, 255, 255, 1)',
  login_font: 'rgba(67, 77, 93, 1)',
  login_input_bg: 'rgba(239, 242, 245, 1)',
  login_cursor: 'rgba(64, 210, 191, 1)',
  login_button_disabled: 'rgba(64, 210, 191, 0.3)',
  login_border: 'rgba(15, 17, 21, 0.12)',
  login_bt_txt_primary: 'rgba(255, 255, 255, 1)',
  login_bt_txt_secondary: 'rgba(67, 77, 93, 1)',
  login_placeholder: 'rgba(67, 77, 93, 0.5)',
  chat_input_icon_border: 'rgba(15, 17, 21, 0.08)',
  chat_input_menu_text: 'rgba(67, 77, 93, 0.5)',
  chat_link_inquirer_text: 'rgba(255, 255, 255, 1)',
  chat_bind_needed_container: 'rgba(255, 255, 255, 0.8)',
  chat_notification: 'rgba(67, 77, 93, 0.3)',
  chat_image_delete: 'rgba(64, 210, 191, 0.9)',
  chat_input_menu_item_bg: 'rgba(249, 250, 251, 1)',
  message_retry_bg: 'rgba(255, 203, 62, 1)',
  interrupt_container: 'rgba(249, 250, 251, 1)',
  interrupt_title: 'rgba(67, 77, 93, 1)',
  interrupt_tag_text: 'rgba(67, 77, 93, 0.5)',
  ali_menu_bg: 'rgba(255, 255, 255, 1)',
  ali_menu_card_bg: 'rgba(249, 250, 251, 1)',
  ali_menu_info_lable: 'rgba(67, 77, 93, 0.5)',
  ali_menu_info_value: 'rgba(67, 77, 93, 1)',
  ali_menu_separator: 'rgba(15, 17, 21, 0.08)',
  ali_menu_tag_container: 'rgba(239, 242, 245, 1)',
  ali_side_panel_info_bg: 'rgba(249, 250, 251, 1)',
  ali_primary: 'rgba(83, 105, 215, 1)',
  ali_send_button_disabled: 'rgba(83, 105, 215, 0.3)',
  ali_message_bubble_seller: 'rgba(83, 105, 215, 0.1)',
  ali_message_bubble_buyer: 'rgba(239, 242, 245, 1)',
  ali_message_time: 'rgba(67, 77, 93, 0.5)',
  ali_message_name: 'rgba(67, 77, 93, 1)',
  ali_message: 'rgba(67, 77, 93, 1)',
  ali_message_separator: 'rgba(15, 17, 21, 0.08)',
  about_menu_seperator: 'rgba(15, 17, 21, 0.08)',
  about_menu_text: 'rgba(67, 77, 93, 1)',
} as const;

export type ColorTokenKey = keyof typeof lightColorToken;

/** Colours named after what they are for. The dark table holds the sign-in screens' only. */
export const colorToken: Readonly<{
  light: Readonly<Record<ColorTokenKey, string>>;
  dark: Readonly<Partial<Record<ColorTokenKey, string>>>;
}> = {
  light: lightColorToken,
  dark: {
    primary: 'rgba(237, 117, 255, 1)',
    login_bg: 'rgba(19, 18, 32, 1)',
    login_card: 'rgba(34, 34, 43, 0.8)',
    login_font: 'rgba(255, 255, 255, 1)',
    login_input_bg: 'rgba(3, 3, 21, 1)',
    login_cursor: 'rgba(237, 117, 255, 1)',
    login_button_disabled: 'rgba(237, 117, 255, 0.3)',
    login_border: 'rgba(250, 252, 255, 0.12)',
    login_bt_txt_primary: 'rgba(255, 255, 255, 1)',
    login_bt_txt_secondary: 'rgba(255, 255, 255, 1)',
    login_placeholder: 'rgba(255, 255, 255, 0.5)',
  },
};

/** The light colours, for style sheets, which are made before any theme is known. */
export const palette = {
  ...lightDesignedColor,
  white: lightColorToken.white,
  black: lightColorToken.black,
  icon: lightColorToken.icon,
} as const;

/** Under a panel that floats over the page. */
export const PANEL_SHADOW = {
  shadowColor: '#000',
  shadowOffset: {width: 0, height: 2},
  shadowOpacity: 0.12,
  shadowRadius: 12,
  elevation: 8,
} as const;

/** For a field whose frame shows the focus. A browser's own ring takes no width until it has a style. */
export const NO_OUTLINE = {outlineStyle: 'solid', outlineWidth: 0} as const;

/** For a control without padding, whose text a focus frame on the inside would cover. */
export const OUTER_OUTLINE = {outlineOffset: 0} as const;

const DESIGN_WIDTH = 390;
const SMALLEST_PHONE = 320;
const WIDEST_PHONE = 430;

/**
 * How far sizes follow the screen: half as much as its width does.
 * A tablet or a browser window is not a large phone, so there the designed sizes hold.
 */
export function moderateFactor(width: number, height: number) {
  const shorter = Math.min(width, height);
  if (!(shorter > 0 && shorter < 600)) return 1;
  const phone = clamp(shorter, SMALLEST_PHONE, WIDEST_PHONE);
  return 1 + (phone / DESIGN_WIDTH - 1) / 2;
}

// Taken once: screens build style sheets from `ms` while they load.
const {width, height} = Dimensions.get('window');
const factor = moderateFactor(width, height);

/** A designed size, scaled moderately to this device's screen. */
export function ms(size: number) {
  return size * factor;
}

export const font = {xxs: ms(10), xs: ms(12), sm: ms(14), base: ms(16), lg: ms(18)} as const;
export const space = {xxs: ms(2), xs: ms(4), sm: ms(8), md: ms(12), lg: ms(16), xl: ms(24)} as const;
export const radius = {xxs: ms(2), xs: ms(4), sm: ms(8), md: ms(12), lg: ms(16), xl: ms(24)} as const;
export const icon = {sm: ms(16), md: ms(20), lg: ms(24)} as const;
