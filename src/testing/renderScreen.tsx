import { NavigationContainer } from '@react-navigation/native'
import { createNativeStackNavigator } from '@react-navigation/native-stack'
import { QueryClientProvider } from '@tanstack/react-query'
import { render } from '@testing-library/react-native'
import type { ComponentType } from 'react'
import { Provider } from 'react-redux'
import { store } from '@/app/store'
import { queryClient } from '@/calls/queries'

const Stack = createNativeStackNavigator()

/**
 * Renders a single screen with an empty query cache. Toasts and dialogs aren't rendered: read them from the signals
 * `toast` and `questions`.
 */
export function renderScreen(Screen: ComponentType) {
  queryClient.clear()
  return render(
    <Provider store={store}>
      <QueryClientProvider client={queryClient}>
        <NavigationContainer>
          <Stack.Navigator screenOptions={{ headerShown: false }}>
            <Stack.Screen name="Only" component={Screen} />
          </Stack.Navigator>
        </NavigationContainer>
      </QueryClientProvider>
    </Provider>,
  )
}
