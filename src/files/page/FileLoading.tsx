import {LoadingComponent} from '@/ui/states/LoadingComponent';

export const LOADING_TEXT = '正在加载文件...';

export const FileLoading = () => <LoadingComponent isModal={false} displayText={LOADING_TEXT} />;
