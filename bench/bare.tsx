// The yardstick of `npm run bench`: tabs, a list and a chat, made of the app's libraries and of nothing else.
import { createBottomTabNavigator } from '@react-navigation/bottom-tabs'
import { createStaticNavigation, useNavigation, type StaticScreenProps } from '@react-navigation/native'
import { createNativeStackNavigator } from '@react-navigation/native-stack'
import { configureStore, createSlice, type PayloadAction } from '@reduxjs/toolkit'
import { FlashList } from '@shopify/flash-list'
import { QueryClient, QueryClientProvider, useQuery } from '@tanstack/react-query'
import { registerRootComponent } from 'expo'
import { useEffect, useState } from 'react'
import { Pressable, Text, TextInput, View } from 'react-native'
import { GestureHandlerRootView } from 'react-native-gesture-handler'
import ReanimatedSwipeable from 'react-native-gesture-handler/ReanimatedSwipeable'
import { KeyboardProvider } from 'react-native-keyboard-controller'
import { SafeAreaProvider } from 'react-native-safe-area-context'
import { Provider, useDispatch, useSelector } from 'react-redux'

type Message = {
  messageId: number
  messageText: string
  messageDirection: string
  customerPhoneNumber: string
  customerFullName: string
}

const token = localStorage.getItem('token') ?? ''

async function read(call: string, fields: Record<string, string> = {}): Promise<Message[]> {
  const query = new URLSearchParams({ tokenId: token, ...fields })
  const reply = await fetch(`/mossgate/${call}.json?${query}`, { headers: { Authorization: `Bearer ${token}` } })
  return (await reply.json()).customerConversations
}

const chat = createSlice({
  name: 'chat',
  initialState: { messages: [] as Message[] },
  reducers: {
    opened: (_, { payload }: PayloadAction<Message[]>) => ({ messages: payload }),
    arrived: ({ messages }, { payload }: PayloadAction<Message>) => ({ messages: [...messages, payload] }),
  },
})
const store = configureStore({
  reducer: { chat: chat.reducer },
  middleware: (standard) => standard({ serializableCheck: false, immutableCheck: false }),
})

function List() {
  const { data } = useQuery({ queryKey: ['conversations'], queryFn: () => read('getCustomerConversations') })
  const { navigate } = useNavigation<{ navigate: (screen: 'Chat', row: Message) => void }>()
  const [isAsking, setAsking] = useState(false)
  return (
    <>
      <FlashList
        data={data}
        keyExtractor={(row) => row.customerPhoneNumber}
        renderItem={({ item }) => (
          <ReanimatedSwipeable renderRightActions={() => <Text>Delete</Text>}>
            <Pressable
              onPress={() => navigate('Chat', item)}
              onLongPress={() => setAsking(true)}
              style={{ height: 88, padding: 16 }}
            >
              <Text>{item.customerFullName}</Text>
              <Text numberOfLines={2}>{item.messageText}</Text>
            </Pressable>
          </ReanimatedSwipeable>
        )}
      />
      {isAsking && <Text onPress={() => setAsking(false)}>Actions</Text>}
    </>
  )
}

function Chat({ route }: StaticScreenProps<Message>) {
  const { messages } = useSelector(store.getState).chat
  const dispatch = useDispatch()
  const { customerPhoneNumber: customerNumber } = route.params
  useEffect(() => {
    const day = (offset: number) => new Date(Date.now() + offset * 86_400_000).toISOString().slice(0, 10)
    const range = { fromDate: day(-365), toDate: day(1) }
    void read('getConversationHistory', { customerNumber, ...range }).then((all) => dispatch(chat.actions.opened(all)))
    const live = new WebSocket(`${location.origin.replace('http', 'ws')}/mossgate/websocket/null/null`)
    live.onopen = () => live.send(`OAuth2:${token}`)
    live.onmessage = ({ data }) => {
      const frame = JSON.parse(data)
      if (frame.messageText) dispatch(chat.actions.arrived(frame))
    }
    return () => live.close()
  }, [customerNumber, dispatch])
  return (
    <View style={{ flex: 1 }}>
      {messages.length > 0 && (
        <FlashList
          data={messages}
          keyExtractor={(message) => String(message.messageId)}
          maintainVisibleContentPosition={{
            startRenderingFromBottom: true,
            autoscrollToBottomThreshold: 0.2,
            animateAutoScrollToBottom: false,
          }}
          renderItem={({ item }) => (
            <View style={{ margin: 8, padding: 12, backgroundColor: '#eee' }}>
              <Text>{item.messageText}</Text>
            </View>
          )}
        />
      )}
      <TextInput placeholder="Type a message or paste an image" multiline style={{ height: 48 }} />
    </View>
  )
}

const Tabs = createBottomTabNavigator({ screens: { Conversations: List, Other: () => <Text>Other</Text> } })
const Screens = createStaticNavigation(
  createNativeStackNavigator({
    // A list that is hidden by the browser measures its rows as 0 high and renders all of them.
    screenOptions: { headerShown: false, presentation: 'transparentModal', contentStyle: { backgroundColor: 'white' } },
    screens: { Tabs, Chat },
  }),
)
const queries = new QueryClient()

registerRootComponent(() => (
  <GestureHandlerRootView style={{ flex: 1 }}>
    <SafeAreaProvider>
      <KeyboardProvider>
        <Provider store={store}>
          <QueryClientProvider client={queries}>
            <Screens />
          </QueryClientProvider>
        </Provider>
      </KeyboardProvider>
    </SafeAreaProvider>
  </GestureHandlerRootView>
))
