import type { RouteName, Routes } from '@/app/navigation/routes'
import { adminVisits } from './admin'
import { appointmentVisits } from './appointments'
import { blastVisits } from './blasts'
import { campaignVisits } from './campaigns'
import { contactVisits } from './contacts'
import { contentVisits } from './content'
import { conversationVisits } from './conversations'
import { deviceVisits } from './device'
import { sessionVisits } from './session'

/** How a test recognises a screen: by a text, or by an accessibility label if the screen has no text of its own */
export type Sign = string | RegExp | { label: string }

/** The parameters with which the test opens a route, and what the screen must then show */
type Visit<Route extends RouteName> = { shows: Sign } & (undefined extends Routes[Route]
  ? { params?: () => Routes[Route] | Promise<Routes[Route]> }
  : { params: () => Routes[Route] | Promise<Routes[Route]> })

/** Routes without a visit: the test passes through them when it signs in, or only tablets have them. */
type OnTheWay = 'Splash' | 'Login' | 'MessagesTab' | 'EmptyDialog'

export type Visits = { [Route in Exclude<RouteName, OnTheWay>]?: Visit<Route> }

/** walk.test.tsx opens each of these routes on iOS and Android. A route that is missing here is a type error. */
export const visits: Required<Visits> = {
  ...campaignVisits,
  ...appointmentVisits,
  ...blastVisits,
  ...contactVisits,
  ...contentVisits,
  ...adminVisits,
  ...conversationVisits,
  ...deviceVisits,
  ...sessionVisits,
}
