import {NavigationContainer} from '@react-navigation/native';
import {StatusBar} from 'expo-status-bar';
import {useEffect} from 'react';
import {StyleSheet} from 'react-native';
import {SafeAreaProvider, SafeAreaView} from 'react-native-safe-area-context';
import {askForNotifications} from '@/device/permissions';
import {
  AuthProvider,
  ChatProvider,
  ColorThemeProvider,
  CreditProvider,
  CustomerProvider,
  LoginProvider,
  NavigationProvider,
  OrgProvider,
  SharingProvider,
} from '@/index';
import {ToastHost} from '@/ui/ToastHost';
import {TourProvider} from '@/ui/tour/TourProvider';
import {CopilotTooltip} from './CopilotTooltip';
import {CrashBoundary} from './CrashBoundary';
import {NavigationWrapper} from './NavigationWrapper';
import {RootNavigator} from './RootNavigator';

/** The root component as it is registered. */
export function RootApp() {
  return (
    <SafeAreaProvider>
      <ColorThemeProvider defaultTheme="light">
        <CrashBoundary>
          <App />
        </CrashBoundary>
      </ColorThemeProvider>
    </SafeAreaProvider>
  );
}

/** The app's stores around its navigation. A store reads only those outside it, hence the order. */
function App() {
  useEffect(() => {
    void askForNotifications();
  }, []);

  return (
    <AuthProvider>
      <ChatProvider>
        <CreditProvider>
          <NavigationProvider>
            <LoginProvider>
              <SafeAreaView style={styles.app} edges={['left', 'right']}>
                <NavigationWrapper>
                  {/* A screen of another open tab may be named without naming the tab. */}
                  <NavigationContainer navigationInChildEnabled>
                    <CustomerProvider>
                      <OrgProvider>
                        <SharingProvider>
                          <TourProvider tooltip={CopilotTooltip}>
                            <StatusBar style="dark" />
                            <RootNavigator />
                          </TourProvider>
                        </SharingProvider>
                      </OrgProvider>
                    </CustomerProvider>
                    <ToastHost />
                  </NavigationContainer>
                </NavigationWrapper>
              </SafeAreaView>
            </LoginProvider>
          </NavigationProvider>
        </CreditProvider>
      </ChatProvider>
    </AuthProvider>
  );
}

const styles = StyleSheet.create({app: {flex: 1}});
