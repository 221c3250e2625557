// Replaces the native modules, which Jest doesn't have. The app's own code for iOS and Android runs unchanged.
import 'react-native-gesture-handler/jestSetup'
import { configure } from '@testing-library/react-native/build/config'
import { WebSocket } from 'ws'
import { UploadRequest } from './uploads'

// Tests wait for replies of a real local service, which can take long on a busy machine.
configure({ asyncUtilTimeout: 20_000 })

// jest-expo replaces `fetch` and related globals with native versions. These are Node's own, which jest.env.js has
// kept.
const { nodeHttp } = globalThis as unknown as { nodeHttp: Record<string, unknown> }
for (const [name, value] of Object.entries({ ...nodeHttp, WebSocket, XMLHttpRequest: UploadRequest })) {
  Object.defineProperty(globalThis, name, { value, configurable: true, writable: true })
}

// Never idle: otherwise each test would load and compile all screens of the app in the background.
globalThis.requestIdleCallback = () => 0

jest.mock('@react-native-async-storage/async-storage', () =>
  require('@react-native-async-storage/async-storage/jest/async-storage-mock'),
)
jest.mock('react-native-keyboard-controller', () => require('react-native-keyboard-controller/jest'))
jest.mock('react-native-safe-area-context', () => require('react-native-safe-area-context/jest/mock').default)
jest.mock('@sentry/react-native', () => ({ init: jest.fn(), addBreadcrumb: jest.fn(), captureException: jest.fn() }))
// The first screen waits until the fonts are loaded.
jest.mock('expo-font', () => ({ ...jest.requireActual('expo-font'), isLoaded: () => true }))
jest.mock('expo-in-app-updates', () => ({ checkForUpdate: async () => ({ updateAvailable: false }) }))
jest.mock('expo-media-library', () => ({ Album: {}, Asset: {}, requestPermissionsAsync: jest.fn() }))
jest.mock('react-native-file-viewer-turbo', () => ({ open: jest.fn() }))
jest.mock('react-native-webview', () => ({ WebView: require('react-native').View }))
jest.mock('expo-text-extractor', () => ({ extractTextFromImage: jest.fn() }))
jest.mock('expo-paste-input', () => ({ TextInputWrapper: require('react-native').View }))
jest.mock('expo-audio', () => ({ requestRecordingPermissionsAsync: async () => ({ granted: false }) }))
jest.mock('expo-device', () => ({ DeviceType: { PHONE: 1, TABLET: 2 }, deviceType: 1 }))

jest.mock('expo-sharing', () => ({ shareAsync: jest.fn(), getSharedPayloads: () => [] }))
jest.mock('expo-store-review', () => ({ isAvailableAsync: async () => false }))
jest.mock('expo-notifications', () => ({
  AndroidImportance: {},
  DEFAULT_ACTION_IDENTIFIER: 'tap',
  getPermissionsAsync: jest.fn(async () => ({ granted: true })),
  requestPermissionsAsync: jest.fn(async () => ({ granted: true })),
  getDevicePushTokenAsync: jest.fn(async () => ({ data: 'device-token' })),
  unregisterForNotificationsAsync: jest.fn(async () => undefined),
  setNotificationChannelAsync: jest.fn(),
  setBadgeCountAsync: jest.fn(),
  dismissAllNotificationsAsync: async () => undefined,
  addNotificationResponseReceivedListener: jest.fn(),
  getLastNotificationResponse: jest.fn(() => null),
  clearLastNotificationResponse: jest.fn(),
}))

jest.mock('expo-contacts', () => ({
  ContactField: {},
  Contact: {
    getAllDetails: async () => [{ id: '1', givenName: 'Amara', familyName: 'Lindgren', phones: [{ number: '555' }] }],
  },
  requestPermissionsAsync: async () => ({ granted: true }),
}))
jest.mock('react-native/Libraries/PermissionsAndroid/PermissionsAndroid', () => ({
  __esModule: true,
  default: { request: async () => 'granted' },
}))

// Applies the app's `LogBox.ignoreLogs` to the console of the tests too.
jest.mock('react-native/Libraries/LogBox/LogBox', () => ({
  __esModule: true,
  default: {
    ignoreLogs(ignored: string[]) {
      const { warn } = console
      console.warn = (...words) => void (ignored.some((text) => String(words[0]).includes(text)) || warn(...words))
    },
  },
}))

jest.mock('expo-secure-store', () => {
  const values = new Map<string, string>()
  return {
    getItemAsync: async (key: string) => values.get(key) ?? null,
    setItemAsync: async (key: string, text: string) => void values.set(key, text),
    deleteItemAsync: async (key: string) => void values.delete(key),
  }
})

// Jest has no layout, so FlashList gets fixed sizes for itself and its rows.
jest.mock('@shopify/flash-list/dist/recyclerview/utils/measureLayout', () => ({
  ...jest.requireActual('@shopify/flash-list/dist/recyclerview/utils/measureLayout'),
  measureParentSize: () => ({ x: 0, y: 0, width: 390, height: 800 }),
  measureFirstChildLayout: () => ({ x: 0, y: 0, width: 390, height: 800 }),
  measureItemLayout: () => ({ x: 0, y: 0, width: 390, height: 80 }),
}))
