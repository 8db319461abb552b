import {registerRootComponent} from 'expo';
import {RootApp} from '@/app/App';

registerRootComponent(RootApp);
