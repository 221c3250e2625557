// The bare app with which `npm run bench` compares the real one. Its tabs, two lists and chat show the same data, with
// the same libraries and the plainest code.
import { createBottomTabNavigator } from '@react-navigation/bottom-tabs'
import { createStaticNavigation, useNavigation, type StaticScreenProps } from '@react-navigation/native'
import { createNativeStackNavigator } from '@react-navigation/native-stack'
import { configureStore, createAction, type UnknownAction } from '@reduxjs/toolkit'
import { FlashList } from '@shopify/flash-list'
import { QueryClient, QueryClientProvider, useQuery } from '@tanstack/react-query'
import dayjs from 'dayjs'
import { registerRootComponent } from 'expo'
import { useEffect, useState } from 'react'
import { Image, Pressable, StyleSheet, Text, TextInput, View } from 'react-native'
import { GestureHandlerRootView } from 'react-native-gesture-handler'
import ReanimatedSwipeable from 'react-native-gesture-handler/ReanimatedSwipeable'
import { KeyboardProvider } from 'react-native-keyboard-controller'
import { SafeAreaProvider } from 'react-native-safe-area-context'
import { Provider, useDispatch, useSelector } from 'react-redux'

type Message = {
  messageId: number
  messageText: string
  messageDirection: string
  messageStatusText: string | null
  sentReceiveDatetime: string
  attachmentUrls: string[] | null
}
type Tag = { tagName: string; colorCode: string }
type Conversation = Message & {
  customerPhoneNumber: string
  customerFullName: string | null
  unreadMessage: boolean | null
  tags: Tag[] | null
}
type Contact = { id: number; firstName: string; lastName: string; mobile: string; tags: Tag[] | null }

const token = localStorage.getItem('token') ?? ''

async function read(call: string, fields: Record<string, string> = {}, options: RequestInit = {}) {
  const query = new URLSearchParams({ tokenId: token, ...fields })
  const headers = { Authorization: `Bearer ${token}`, 'Content-Type': 'application/json' }
  return (await fetch(`/mossgate/${call}.json?${query}`, { headers, ...options })).json()
}

const readConversations = async (): Promise<Conversation[]> =>
  (await read('getCustomerConversations')).customerConversations

const readContacts = async (): Promise<Contact[]> =>
  (await read('allContacts', { pageNum: '1', pageSize: '50', searchKey: '' }, { method: 'POST', body: '{}' })).data
    .contacts

const opened = createAction<Message[]>('opened')
const arrived = createAction<Message>('arrived')

function messages(state: Message[] = [], action: UnknownAction) {
  if (opened.match(action)) return action.payload
  if (arrived.match(action)) return [...state, action.payload]
  return state
}
const store = configureStore({
  reducer: { messages },
  middleware: (standard) => standard({ serializableCheck: false, immutableCheck: false }),
})

const timeOf = ({ sentReceiveDatetime }: Message) => dayjs(sentReceiveDatetime).format('ddd, MMM D, h:mm A')

type RowProps = { name: string; text: string; time?: string; isUnread?: boolean; tags: Tag[] | null }

const Avatar = ({ name }: { name: string }) => (
  <View style={styles.avatar}>
    <Text style={styles.initials}>
      {name
        .split(' ')
        .map(([letter]) => letter)
        .join('')}
    </Text>
  </View>
)

const Row = ({ name, text, time, isUnread, tags }: RowProps) => (
  <>
    <Avatar name={name} />
    <View style={styles.content}>
      <View style={styles.line}>
        <Text numberOfLines={1} style={styles.name}>
          {name}
        </Text>
        {time && <Text style={styles.time}>{time}</Text>}
      </View>
      <View style={styles.line}>
        <Text numberOfLines={2} style={styles.preview}>
          {text}
        </Text>
        {isUnread && <View style={styles.unread} />}
      </View>
      {tags && tags.length > 0 && (
        <Text numberOfLines={1} style={[styles.tags, time !== undefined && styles.apart]}>
          {tags.map(({ tagName, colorCode }, place) => (
            <Text key={place}>
              <Text style={{ color: colorCode }}>●</Text> {tagName}{' '}
            </Text>
          ))}
        </Text>
      )}
    </View>
  </>
)

function Conversations() {
  const { data } = useQuery({ queryKey: ['conversations'], queryFn: readConversations })
  const { navigate } = useNavigation<{ navigate: (screen: 'Chat', row: Conversation) => void }>()
  const [isAsking, setAsking] = useState(false)
  return (
    <>
      <FlashList
        data={data}
        keyExtractor={(row) => row.customerPhoneNumber}
        renderItem={({ item }) => (
          <ReanimatedSwipeable renderRightActions={() => <Text>Delete</Text>}>
            <Pressable onPress={() => navigate('Chat', item)} onLongPress={() => setAsking(true)} style={styles.row}>
              <Row
                name={item.customerFullName ?? item.customerPhoneNumber}
                text={item.messageText}
                time={timeOf(item)}
                isUnread={Boolean(item.unreadMessage)}
                tags={item.tags}
              />
            </Pressable>
          </ReanimatedSwipeable>
        )}
      />
      {isAsking && <Text onPress={() => setAsking(false)}>Actions</Text>}
    </>
  )
}

function Contacts() {
  const { data } = useQuery({ queryKey: ['contacts'], queryFn: readContacts })
  const [isAsking, setAsking] = useState(false)
  return (
    <>
      <FlashList
        data={data}
        keyExtractor={(row) => String(row.id)}
        renderItem={({ item }) => (
          <ReanimatedSwipeable renderRightActions={() => <Text>Delete</Text>}>
            <Pressable onLongPress={() => setAsking(true)} style={styles.row}>
              <Row name={`${item.firstName} ${item.lastName}`} text={item.mobile} tags={item.tags} />
            </Pressable>
          </ReanimatedSwipeable>
        )}
      />
      {isAsking && <Text onPress={() => setAsking(false)}>Actions</Text>}
    </>
  )
}

function Chat({ route }: StaticScreenProps<Conversation>) {
  const all = useSelector((state: ReturnType<typeof store.getState>) => state.messages)
  const dispatch = useDispatch()
  const { goBack } = useNavigation()
  const { customerPhoneNumber: customerNumber, customerFullName, tags } = route.params
  useEffect(() => {
    const day = (offset: number) => dayjs().add(offset, 'day').format('YYYY-MM-DD')
    const range = { fromDate: day(-365), toDate: day(1) }
    void read('getConversationHistory', { customerNumber, ...range }).then(({ customerConversations }) =>
      dispatch(opened(customerConversations)),
    )
    const live = new WebSocket(`${location.origin.replace('http', 'ws')}/mossgate/websocket/null/null`)
    live.onopen = () => live.send(`OAuth2:${token}`)
    live.onmessage = ({ data }) => {
      const frame = JSON.parse(data)
      if (frame.messageText) dispatch(arrived(frame))
    }
    return () => live.close()
  }, [customerNumber, dispatch])
  return (
    <View style={styles.chat}>
      <View style={styles.header}>
        <Icon sign="‹" onPress={goBack} />
        <Avatar name={customerFullName ?? customerNumber} />
        <View style={styles.chat}>
          <Text style={styles.name}>{customerFullName}</Text>
          <Text style={styles.time}>{customerNumber}</Text>
        </View>
        <Icon sign="+" />
        <Icon sign="i" />
      </View>
      <View style={styles.header}>
        {tags?.map(({ tagName, colorCode }, place) => (
          <Text key={place} style={{ color: colorCode }}>
            ● {tagName}
          </Text>
        ))}
      </View>
      {all.length > 0 && (
        <FlashList
          data={all}
          keyExtractor={(message) => String(message.messageId)}
          maintainVisibleContentPosition={{
            startRenderingFromBottom: true,
            autoscrollToBottomThreshold: 0.2,
            animateAutoScrollToBottom: false,
          }}
          renderItem={({ item }) => (
            <View style={styles.message}>
              <View style={[styles.bubble, item.messageDirection !== 'INCM' && styles.own]}>
                {item.attachmentUrls?.map((uri) => (
                  <Image key={uri} source={{ uri }} style={styles.picture} />
                ))}
                <Text>{item.messageText}</Text>
              </View>
              <View style={styles.line}>
                <Text style={styles.time}>{timeOf(item)}</Text>
                <Text style={styles.time}>{item.messageStatusText}</Text>
              </View>
            </View>
          )}
        />
      )}
      <Composer />
    </View>
  )
}

function Composer() {
  const [text, setText] = useState('')
  return (
    <>
      <TextInput
        value={text}
        onChangeText={setText}
        placeholder="Type a message or paste an image"
        multiline
        style={styles.field}
      />
      <View style={styles.header}>
        <Icon sign="□" />
        <Icon sign="○" />
        <Icon sign="~" />
        <Icon sign="•" />
        <Text style={styles.time}>{text.length}/160</Text>
      </View>
    </>
  )
}

const Icon = ({ sign, onPress }: { sign: string; onPress?: () => void }) => (
  <Pressable onPress={onPress} style={styles.icon}>
    <Text>{sign}</Text>
  </Pressable>
)

// Rows are as high as in the app, so that scrolling by the same distance renders the same number of rows.
const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 12, paddingLeft: 16, paddingTop: 12, backgroundColor: 'white' },
  avatar: {
    width: 40,
    height: 40,
    borderRadius: 20,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#DCE3FA',
  },
  initials: { fontSize: 15, fontWeight: 'bold' },
  content: { flex: 1, gap: 2, paddingRight: 16, paddingBottom: 12, borderBottomWidth: 1, borderBottomColor: '#E4E5EF' },
  line: { flexDirection: 'row', gap: 12 },
  name: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '500' },
  preview: { flex: 1, fontSize: 13.5, lineHeight: 18, color: '#50576e' },
  time: { fontSize: 12, lineHeight: 16, color: '#686C8A' },
  unread: { width: 12, height: 12, borderRadius: 6, backgroundColor: '#5E6EC3' },
  apart: { marginTop: 8 },
  tags: { fontSize: 12, lineHeight: 16, color: '#50576e' },
  chat: { flex: 1 },
  message: { paddingHorizontal: 16, paddingBottom: 12 },
  bubble: {
    alignSelf: 'flex-start',
    maxWidth: '78%',
    paddingVertical: 10,
    paddingHorizontal: 14,
    borderRadius: 18,
    backgroundColor: '#e8e8ff',
  },
  own: { alignSelf: 'flex-end' },
  header: { flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 12, backgroundColor: 'white' },
  icon: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  picture: { width: 195, height: 195 },
  field: { height: 48 },
})

const Tabs = createBottomTabNavigator({ screens: { Conversations, Contacts } })
const Screens = createStaticNavigation(
  createNativeStackNavigator({
    // "transparentModal" keeps the screen below visible. If hidden, FlashList would measure 0 px and render all rows.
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
