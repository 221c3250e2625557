import type { ReactNode } from 'react'
import { strings } from '@/app/strings'
import { TopNavigationBar } from '@/app/widgets/Frame'
import type { OptionItem } from '@/app/widgets/Options'
import { HeaderMenu } from '@/frames/HeaderMenu'
import { TitleMenu, useListMenu } from '@/frames/TitleMenu'

/** The lists in the Contacts tab, by route */
export const contactOptions = {
  Contacts: { title: strings.AllContacts, icon: 'address-book' },
  CustomerTags: { title: strings.CustomerTags, icon: 'tag' },
  DNTContacts: { title: strings.DoNotText, icon: 'comment-slash' },
  WrongContacts: { title: strings.WrongNumbers, icon: 'phone-slash' },
  BlockedContacts: { title: strings.BlockedNumbers, icon: 'ban' },
  RestrictedContacts: { title: strings.RestrictedNumbers, icon: 'exclamation-triangle' },
} satisfies Record<string, OptionItem>

type Props = {
  route: keyof typeof contactOptions
  /** Shown instead of the user's menu */
  left?: ReactNode
  right: ReactNode
}

/** The header of the lists in the Contacts tab. Its title opens a menu with the other lists. */
export function ContactsHeader({ route, left, right }: Props) {
  const options = useListMenu(contactOptions, route)
  return (
    <TopNavigationBar
      left={left ?? <HeaderMenu />}
      title={<TitleMenu title={contactOptions[route].title} subject={strings.Contacts} options={options} />}
      right={right}
    />
  )
}
