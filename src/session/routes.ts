import type { Loaders } from '@/app/navigation/routes'
import type { MfaData, TokenData } from '@/services/records'

/** The data that a new business has entered on the four sign-up screens so far. */
export type SignUpData = { firstName: string; lastName: string; companyName: string; email: string; mobile?: string }

declare module '@/app/navigation/routes' {
  interface Routes {
    Splash: undefined
    Login: undefined
    Signup: undefined
    Signup2: { clientId: string | number; data: SignUpData }
    Signup3: { clientId: string | number; mobile: string; data: SignUpData }
    Signup4: { data: SignUpData }
    ChangePassword: { from: 'LOGIN'; basicData: TokenData; mfaData: MfaData } | undefined
    ForgotPassword: undefined
    DLCStatus: undefined
  }
}

export const sessionScreens = {
  Login: async () => (await import('./Login')).Login,
  ForgotPassword: async () => (await import('./ForgotPassword')).ForgotPassword,
  ChangePassword: async () => (await import('./ChangePassword')).ChangePassword,
  DLCStatus: async () => (await import('./DLCStatus')).DLCStatus,
  Signup: async () => (await import('./Signup')).Signup,
  Signup2: async () => (await import('./Signup')).Signup2,
  Signup3: async () => (await import('./Signup')).Signup3,
  Signup4: async () => (await import('./Signup')).Signup4,
} satisfies Loaders
