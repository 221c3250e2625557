import { QueryClientProvider } from '@tanstack/react-query'
import { LogBox, StyleSheet } from 'react-native'
import { GestureHandlerRootView } from 'react-native-gesture-handler'
import { KeyboardProvider } from 'react-native-keyboard-controller'
import { SafeAreaProvider } from 'react-native-safe-area-context'
import { Provider } from 'react-redux'
import { settings } from '@/app/settings'
import { store } from '@/app/store'
import { PortalHost } from '@/app/widgets/Portal'
import { queryClient } from '@/calls/queries'
import { DeviceHost } from '@/device/DeviceHost'
import { startCrashReporter } from '@/platform/crashReporter'
import { keepSplash } from '@/platform/splash'
import { AppBoundary } from './Boundary'
import { Coverable, Loader, QuestionHost } from './Hosts'
import { Navigator } from './Navigator'
import { ToastHost } from './ToastHost'

// Some route parameters are callbacks. That is safe here, because the navigation state is never stored.
LogBox.ignoreLogs(['Non-serializable values were found in the navigation state'])
// Some tabs have the same name as their first screen. `openRoute` distinguishes them by their navigators' keys.
LogBox.ignoreLogs(['Found screens with the same name nested inside one another'])

keepSplash()
startCrashReporter(settings.crashReportsDsn)

/** The providers and the layers of the app. Later layers cover earlier ones: screens, dialogs, busy overlay, toasts. */
export function AppRoot() {
  return (
    <GestureHandlerRootView style={styles.root}>
      <SafeAreaProvider>
        <KeyboardProvider>
          <Provider store={store}>
            <QueryClientProvider client={queryClient}>
              <AppBoundary>
                <Coverable>
                  <PortalHost>
                    <Navigator />
                  </PortalHost>
                </Coverable>
                <DeviceHost />
                <QuestionHost />
                <Loader />
                <ToastHost />
              </AppBoundary>
            </QueryClientProvider>
          </Provider>
        </KeyboardProvider>
      </SafeAreaProvider>
    </GestureHandlerRootView>
  )
}

const styles = StyleSheet.create({ root: { flex: 1 } })
