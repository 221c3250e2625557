import { useRoute } from '@react-navigation/native'
import type { ConversationFilter, FilterField } from '../../conversations/filter'
import type { Conversation, ConversationId, MfaData, TokenData } from '../../services/records'

/** What a new business has typed on its way through the four sign-up screens. */
export type SignUpData = { firstName: string; lastName: string; companyName: string; email: string; mobile?: string }

/** The routes whose screens exist, with what their openers hand over. */
export type Routes = {
  Splash: undefined
  Login: undefined
  Signup: undefined
  Signup2: { clientId: string | number; data: SignUpData }
  Signup3: { clientId: string | number; mobile: string; data: SignUpData }
  Signup4: { data: SignUpData }
  MessagesTab: undefined
  Messages: undefined
  ChangePassword: { from: 'LOGIN'; basicData: TokenData; mfaData: MfaData } | undefined
  ForgotPassword: undefined
  Chat: { data: ConversationId & Partial<Conversation>; from: 'dialog' | 'notification' | 'user_info' }
  Filter: { filter: ConversationFilter; fields: FilterField[]; setFilter: (filter: ConversationFilter) => void }
  DLCStatus: undefined
  EmptyDialog: { message?: 'NoConversationSelected' } | undefined
}

export type RouteName = keyof Routes

/** Filled by `screens.ts`, which itself can't be asked by the screens that it names. */
export const existingRoutes = new Set<string>()

/** Menus, tabs and buttons show only what can be opened. */
export const hasRoute = (route: string) => existingRoutes.has(route)

/** The parameters with which the calling screen was opened. */
export const useParams = <R extends RouteName>() => useRoute().params as Routes[R]

/** `open('Login')`, `open('Chat', { data, from })`: parameters are asked for where the route has some. */
export type RouteArgs<R extends RouteName> = undefined extends Routes[R] ? [params?: Routes[R]] : [params: Routes[R]]
