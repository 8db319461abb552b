// A message reads nearly every store, so its tests mount them as the app does.
export {AppStores as MessageSurroundings} from '@/app/AppStores';
