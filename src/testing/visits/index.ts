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

/** A text, or on a screen without any the name of what it shows */
export type Sign = string | RegExp | { label: string }

/** What a route is opened with, and a sign that shows that its screen stands. */
type Visit<Route extends RouteName> = { shows: Sign } & (undefined extends Routes[Route]
  ? { params?: () => Routes[Route] | Promise<Routes[Route]> }
  : { params: () => Routes[Route] | Promise<Routes[Route]> })

/** Routes that the walk passes on its way in, or that only a tablet has */
type OnTheWay = 'Splash' | 'Login' | 'MessagesTab' | 'EmptyDialog'

export type Visits = { [Route in Exclude<RouteName, OnTheWay>]?: Visit<Route> }

/** The walk of the phones' own code: a route that is missing here is a type error. */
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
