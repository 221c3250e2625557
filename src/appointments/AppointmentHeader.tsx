import { useState } from 'react'
import { openRoute } from '@/app/navigation/go'
import { strings } from '@/app/strings'
import { TopNavigationBar } from '@/app/widgets/Frame'
import { Options, type OptionItem } from '@/app/widgets/Options'
import { HeaderMenu } from '@/frames/HeaderMenu'
import { AddButton } from '@/frames/ListScreen'
import { TitleMenu, useListMenu } from '@/frames/TitleMenu'

const sections = {
  Appointment: { title: strings.Calendar, icon: 'calendar-alt' },
  Services: { title: strings.Services, icon: 'concierge-bell' },
  ApptUsers: { title: strings.Users, icon: 'users' },
  ApptLinks: { title: strings.Links, icon: 'link' },
} satisfies Record<string, OptionItem>

const getApptSettingOptions = (): OptionItem[] => [
  { title: strings.General, run: () => openRoute('ApptGeneral') },
  { title: strings.BusinessLogic, run: () => openRoute('ApptBusinessLogic') },
  { title: strings.Appearance, run: () => openRoute('ApptAppearance') },
  { title: strings.EmailTemplates, run: () => openRoute('ApptEmailTemplates') },
]

type Props = { of: keyof typeof sections; onPressAdd?: () => void }

/** The header of the calendar and of the service, user and link lists. Its title opens a menu of the other three. */
export function AppointmentHeader({ of, onPressAdd }: Props) {
  const [isChoosingSetting, setChoosingSetting] = useState(false)

  const menu: OptionItem[] = [
    ...useListMenu(sections, of),
    { title: strings.Settings, icon: 'cog', run: () => setChoosingSetting(true) },
  ]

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
        options={getApptSettingOptions()}
        onClosed={() => setChoosingSetting(false)}
      />
    </>
  )
}
