import type { QuickActionItem } from './quickActions'
import { system } from './toSystem.web'

export async function setQuickActions(items: QuickActionItem[]) {
  system.quickActions = items
}
