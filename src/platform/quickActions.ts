import { addListener, initial, setItems } from 'expo-quick-actions'

/** `iconName` is one of the icons that `app.json` gives both systems. */
export type QuickActionItem = { type: string; title: string; iconName: string }

/** Replaces the menu of the app's icon. */
export const setQuickActions = (items: QuickActionItem[]) =>
  setItems(items.map(({ type, title, iconName }) => ({ id: type, title, icon: iconName })))

/** Tells the action that has launched the app, and every later one. */
export function onQuickAction(listener: (type: string) => void) {
  addListener(({ id }) => listener(id))
  if (initial) listener(initial.id)
}
