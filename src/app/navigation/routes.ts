import { useRoute } from '@react-navigation/native'
import type { ComponentType } from 'react'

/** The routes, with what their openers hand over. Each feature adds its own in its `routes.ts`. */
export interface Routes {
  MessagesTab: undefined
  EmptyDialog: { message?: 'NoConversationSelected' } | undefined
}

/** How a list opens its editor: for a new record, or with one to show or to change. */
export type EditorParams<T> = { forWhat: 'ADD'; data?: undefined } | { forWhat: 'VIEW' | 'EDIT'; data: T }

export type RouteName = keyof Routes

/** How a feature's screens are fetched. */
export type Loaders = { [Route in RouteName]?: () => Promise<ComponentType> }

/** The parameters with which the calling screen was opened. */
export const useParams = <R extends RouteName>() => useRoute().params as Routes[R]

/** `open('Login')`, `open('Chat', { data, from })`: parameters are asked for where the route has some. */
export type RouteArgs<R extends RouteName> = undefined extends Routes[R] ? [params?: Routes[R]] : [params: Routes[R]]

/** The routes that can be opened without parameters */
export type PlainRoute = { [R in RouteName]: undefined extends Routes[R] ? R : never }[RouteName]
