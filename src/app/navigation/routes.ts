import { useRoute } from '@react-navigation/native'
import type { ComponentType } from 'react'

/** All routes and the types of their parameters. Each feature adds its own in its `routes.ts`. */
export interface Routes {
  MessagesTab: undefined
  EmptyDialog: { message?: 'NoConversationSelected' } | undefined
}

/** The usual parameters of an editor: for a new record, or with an existing one to show or edit */
export type EditorParams<T> = { forWhat: 'ADD'; data?: undefined } | { forWhat: 'VIEW' | 'EDIT'; data: T }

export type RouteName = keyof Routes

/** The screens of a feature, each as an `import()` that loads its code when it is needed */
export type Loaders = { [Route in RouteName]?: () => Promise<ComponentType> }

/** The parameters of the calling screen: `useParams<'Chat'>()` */
export const useParams = <R extends RouteName>() => useRoute().params as Routes[R]

/** The arguments of `open` after the route. Routes with parameters require them: `open('Chat', { data, from })`. */
export type RouteArgs<R extends RouteName> = undefined extends Routes[R] ? [params?: Routes[R]] : [params: Routes[R]]

/** The routes that can be opened without parameters */
export type PlainRoute = { [R in RouteName]: undefined extends Routes[R] ? R : never }[RouteName]
