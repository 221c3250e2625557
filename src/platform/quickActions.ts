import { requireOptionalNativeModule } from 'expo'
import { setItems } from 'expo-quick-actions'
import { onInvoked, type Keeper } from './invoked'

/** `iconName` is one of the icons that `app.json` gives both systems. */
export type QuickActionItem = { type: string; title: string; iconName: string }

/** Replaces the menu of the app's icon. */
export const setQuickActions = (items: QuickActionItem[]) =>
  setItems(items.map(({ type, title, iconName }) => ({ id: type, title, icon: iconName })))

/** Our own, in `modules/quick-action`. The library's listener misses an action that comes before JavaScript runs. */
const keeper = requireOptionalNativeModule<Keeper>('QuickAction')

export const onQuickAction = (listener: (type: string) => void) => onInvoked(keeper, listener)
