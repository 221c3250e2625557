import { requireOptionalNativeModule } from 'expo'
import { setItems } from 'expo-quick-actions'
import { onInvoked, type InvokedModule } from './invoked'

/** `iconName` is one of the icons that `app.json` lists for both iOS and Android. */
export type QuickActionItem = { type: string; title: string; iconName: string }

/** Replaces the items in the menu of the app's icon. */
export const setQuickActions = (items: QuickActionItem[]) =>
  setItems(items.map(({ type, title, iconName }) => ({ id: type, title, icon: iconName })))

/**
 * The app's own native module, in `modules/quick-action`. It is used because the listener of expo-quick-actions 6.0.2
 * misses actions that arrive before JavaScript runs.
 */
const native = requireOptionalNativeModule<InvokedModule>('QuickAction')

export const onQuickAction = (listener: (type: string) => void) => onInvoked(native, listener)
