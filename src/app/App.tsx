import {NavigationContainer} from '@react-navigation/native';
import {StatusBar} from 'expo-status-bar';
import {useEffect} from 'react';
import {StyleSheet} from 'react-native';
import {SafeAreaProvider, SafeAreaView} from 'react-native-safe-area-context';
import {noteUserAct} from '@/core/userMoves';
import {askForNotifications} from '@/device/media/permissions';
import {keepCoveredScreensInPlace} from '@/device/repairs/coveredScreens';
import {OneTalkMobileBackgroundService} from '@/onetalk/service/OneTalkMobileBackgroundService';
import {ShareImageStage} from '@/sharing/ShareImageStage';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {ScreenBoundary} from '@/ui/ScreenBoundary';
import {preloadToasts, ToastHost} from '@/ui/layers/ToastHost';
import {TourProvider} from '@/ui/tour/TourProvider';
import {AppStores} from './AppStores';
import {CopilotTooltip} from './tabs/CopilotTooltip';
import {NavigationWrapper} from './NavigationWrapper';
import {RootNavigator} from './RootNavigator';

keepCoveredScreensInPlace();

/** The root component as it is registered. */
export function RootApp() {
  return (
    <SafeAreaProvider>
      <ColorThemeProvider defaultTheme="light">
        <ScreenBoundary>
          <App />
        </ScreenBoundary>
      </ColorThemeProvider>
    </SafeAreaProvider>
  );
}

const noteInboxService = () => console.log('[OneTalk][App] 阿里数据爬取后台服务初始化完成!');

function App() {
  useEffect(() => {
    void askForNotifications();
    preloadToasts();
  }, []);

  return (
    <AppStores>
      <SafeAreaView style={styles.app} edges={['left', 'right']} onTouchStart={noteUserAct}>
        <OneTalkMobileBackgroundService onServiceReady={noteInboxService} />
        <NavigationWrapper>
          {/* A screen of another open tab may be named without naming the tab. */}
          <NavigationContainer navigationInChildEnabled>
            <TourProvider tooltip={CopilotTooltip}>
              <StatusBar style="dark" />
              <RootNavigator />
            </TourProvider>
            <ToastHost />
          </NavigationContainer>
        </NavigationWrapper>
      </SafeAreaView>
      <ShareImageStage />
    </AppStores>
  );
}

const styles = StyleSheet.create({app: {flex: 1}});
