import type { Loaders } from '@/app/navigation/routes'

declare module '@/app/navigation/routes' {
  interface Routes {
    SelectClients: undefined
  }
}

export const adminScreens = {
  SelectClients: async () => (await import('./SelectClients')).SelectClients,
} satisfies Loaders
