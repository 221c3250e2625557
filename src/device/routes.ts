import type { Loaders } from '@/app/navigation/routes'

declare module '@/app/navigation/routes' {
  interface Routes {
    NotificationSound: undefined
    AddSiri: undefined
  }
}

export const deviceScreens = {
  NotificationSound: async () => (await import('./NotificationSound')).NotificationSound,
  AddSiri: async () => (await import('./AddSiri')).AddSiri,
} satisfies Loaders
