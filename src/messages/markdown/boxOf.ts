export {boxOf} from '@/ui/boxOf';
