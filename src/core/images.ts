import type {ImageRequireSource} from 'react-native';

type LocalImageSource = ImageRequireSource | {uri: string};

let builtIn: Readonly<Record<string, ImageRequireSource>> | undefined;

/** A picture of the app by its path. One that is not built in is asked for at the web site's own address. */
export function getLocalImageSource(path: string): LocalImageSource {
  // Built on first use, since loading a picture's record costs at start.
  builtIn ??= loadBuiltInImages();
  return builtIn[path] ?? {uri: `/assets/${path}`};
}

// Each path is written out: the bundler takes in what it can read here.
function loadBuiltInImages(): Readonly<Record<string, ImageRequireSource>> {
  return {
    'ovra-light.png': require('../../assets/tessaly/tessaly_220_2x.png'),
    'navigation/title.png': require('../../assets/navigation/title.png'),
    'splash.png': require('../../assets/splash.png'),
    'tessaly/tessaly_220_2x.png': require('../../assets/tessaly/tessaly_220_2x.png'),
    'tessaly/tessaly_220_3x.png': require('../../assets/tessaly/tessaly_220_3x.png'),
    'tessaly/tessaly_logo_2x.png': require('../../assets/tessaly/tessaly_logo_2x.png'),
    'tessaly/tessaly_logo_3x.png': require('../../assets/tessaly/tessaly_logo_3x.png'),
    'tessaly/splash.png': require('../../assets/tessaly/splash.png'),
    'navigation/chat_list_icon.png': require('../../assets/navigation/chat_list_icon.png'),
    'navigation/chat_list_selected.png': require('../../assets/navigation/chat_list_selected.png'),
    'navigation/file_list_icon.png': require('../../assets/navigation/file_list_icon.png'),
    'navigation/file_list_selected.png': require('../../assets/navigation/file_list_selected.png'),
    'navigation/ali_list_icon.png': require('../../assets/navigation/ali_list_icon.png'),
    'navigation/ali_list_selected.png': require('../../assets/navigation/ali_list_selected.png'),
    'navigation/ali.png': require('../../assets/navigation/ali.png'),
    'navigation/ali_selected.png': require('../../assets/navigation/ali_selected.png'),
    'navigation/notification_2_3x.png': require('../../assets/navigation/notification_2_3x.png'),
    'icon/ali_refresh.png': require('../../assets/icon/ali_refresh.png'),
    'file/pdf.png': require('../../assets/file/pdf.png'),
    'file/csv.png': require('../../assets/file/csv.png'),
    'file/docx.png': require('../../assets/file/docx.png'),
    'file/pptx.png': require('../../assets/file/pptx.png'),
    'file/rtf.png': require('../../assets/file/rtf.png'),
    'file/html.png': require('../../assets/file/html.png'),
    'file/md.png': require('../../assets/file/md.png'),
    'file/txt.png': require('../../assets/file/txt.png'),
    'file/xlsx.png': require('../../assets/file/xlsx.png'),
    'file/tendata.png': require('../../assets/file/tendata.png'),
    'file/file_toast.png': require('../../assets/file/file_toast.png'),
    'icon/file_search.png': require('../../assets/icon/file_search.png'),
    'icon/file_search_blue.png': require('../../assets/icon/file_search_blue.png'),
    'icon/stars.png': require('../../assets/icon/stars.png'),
    'icon/stars_blue.png': require('../../assets/icon/stars_blue.png'),
    'icon/edit.png': require('../../assets/icon/edit.png'),
    'icon/edit_blue.png': require('../../assets/icon/edit_blue.png'),
    'icon/ask.png': require('../../assets/icon/ask.png'),
    'icon/text_select.png': require('../../assets/icon/text_select.png'),
    'icon/message_bubbles.png': require('../../assets/icon/message_bubbles.png'),
    'icon/export.png': require('../../assets/icon/export.png'),
    'icon/shrink.png': require('../../assets/icon/shrink.png'),
    'icon/link.png': require('../../assets/icon/link.png'),
    'icon/link_break.png': require('../../assets/icon/link_break.png'),
    'icon/link-white.png': require('../../assets/icon/link-white.png'),
    'icon/ali_chat_open.png': require('../../assets/icon/ali_chat_open.png'),
    'icon/camera.png': require('../../assets/icon/camera.png'),
    'icon/photo.png': require('../../assets/icon/photo.png'),
    'icon/empty-message-logo.png': require('../../assets/icon/empty-message-logo.png'),
    'icon/loading_logo.png': require('../../assets/icon/loading_logo.png'),
    'icon/translate.png': require('../../assets/icon/translate.png'),
    'icon/retry.png': require('../../assets/icon/retry.png'),
    'icon/find_history.png': require('../../assets/icon/find_history.png'),
    'icon/email.png': require('../../assets/icon/email.png'),
    'icon/email_selected.png': require('../../assets/icon/email_selected.png'),
    'icon/phone.png': require('../../assets/icon/phone.png'),
    'icon/report_count.png': require('../../assets/icon/report_count.png'),
    'icon/business.png': require('../../assets/icon/business.png'),
    'icon/info_card.png': require('../../assets/icon/info_card.png'),
    'icon/thinking_check.png': require('../../assets/icon/thinking_check.png'),
    'customer/doc_type_3x.png': require('../../assets/customer/doc_type_3x.png'),
  };
}
