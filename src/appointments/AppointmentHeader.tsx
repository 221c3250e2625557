import { useState } from 'react'
import { AddButton } from '@/app/frames/ListScreen'
import { HeaderMenu } from '@/app/menus/HeaderMenu'
import { TitleMenu } from '@/app/menus/TitleMenu'
import { openRoute, useGo } from '@/app/navigation/go'
import type { PlainRoute } from '@/app/navigation/routes'
import { strings } from '@/app/strings'
import { TopNavigationBar } from '@/app/widgets/Frame'
import { Options, type OptionItem } from '@/app/widgets/Options'

const sections = {
  Appointment: { title: strings.Calendar, icon: 'calendar-alt' },
  Services: { title: strings.Services, icon: 'concierge-bell' },
  ApptUsers: { title: strings.Users, icon: 'users' },
  ApptLinks: { title: strings.Links, icon: 'link' },
}

const settings = {
  ApptGeneral: { title: strings.General },
  ApptBusinessLogic: { title: strings.BusinessLogic },
  ApptAppearance: { title: strings.Appearance },
  ApptEmailTemplates: { title: strings.EmailTemplates },
}

const rowsOf = <Route extends PlainRoute>(table: Record<Route, OptionItem>) =>
  (Object.keys(table) as Route[]).map((route) => ({ ...table[route], route }))

type Props = { of: keyof typeof sections; onPressAdd?: () => void }

/** The header of the calendar and of the lists beside it, whose title leads from each to the others. */
export function AppointmentHeader({ of, onPressAdd }: Props) {
  const { backToFirst } = useGo()
  const [isChoosingSetting, setChoosingSetting] = useState(false)

  // The lists take turns on top of the calendar, instead of piling up there.
  const show = (route: PlainRoute) => {
    if (route === of) return
    if (of !== 'Appointment') backToFirst()
    if (route !== 'Appointment') openRoute(route)
  }

  const settingRows = rowsOf(settings).map((row) => ({ ...row, run: () => openRoute(row.route) }))
  const menu: OptionItem[] = rowsOf(sections).map((row) => ({
    ...row,
    isSelected: row.route === of,
    run: () => show(row.route),
  }))
  menu.push({ title: strings.Settings, icon: 'cog', run: () => setChoosingSetting(true) })

  return (
    <>
      <TopNavigationBar
        left={<HeaderMenu isShort={of !== 'Appointment'} asksPermission={of === 'Appointment'} />}
        title={<TitleMenu title={sections[of].title} subject={strings.Appointments} options={menu} />}
        right={onPressAdd && <AddButton label={strings.AddNew} onPress={onPressAdd} />}
      />
      <Options
        open={isChoosingSetting}
        title={strings.Settings}
        options={settingRows}
        onClosed={() => setChoosingSetting(false)}
      />
    </>
  )
}
