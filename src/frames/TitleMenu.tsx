import { useState } from 'react'
import { StyleSheet } from 'react-native'
import { useGo } from '@/app/navigation/go'
import type { PlainRoute } from '@/app/navigation/routes'
import { color, size, space } from '@/app/theme'
import { AppIcon } from '@/app/widgets/AppIcon'
import { Options, type OptionItem } from '@/app/widgets/Options'
import { Text } from '@/app/widgets/Text'
import { Touchable } from '@/app/widgets/Touchable'

type Props = {
  title: string
  /** The title of the sheet. Default: the title of the screen. */
  subject?: string
  options: OptionItem[]
}

/** The menu items to switch between the lists of one tab, such as all contacts and blocked contacts */
export function useListMenu<Route extends PlainRoute>(lists: Record<Route, OptionItem>, shown: Route): OptionItem[] {
  const { switchTo } = useGo()
  return (Object.keys(lists) as Route[]).map((route) => ({
    ...lists[route],
    key: route,
    isSelected: route === shown,
    run: () => switchTo(route),
  }))
}

/** A title in the header that opens a menu, usually to switch to another list of the tab */
export function TitleMenu({ title, subject = title, options }: Props) {
  const [isOpen, setOpen] = useState(false)
  return (
    <>
      <Touchable aria-expanded={isOpen} onPress={() => setOpen(true)} style={styles.button} pressed={styles.pressed}>
        <Text
          // The arrow takes the space of three letters.
          as={title.length > size.titleLetters - 3 ? 'strongName' : 'title'}
          numberOfLines={1}
          style={styles.title}
        >
          {title}
        </Text>
        <AppIcon name="chevron-down" size={13} color={color.white} />
      </Touchable>
      <Options open={isOpen} title={subject} options={options} onClosed={() => setOpen(false)} />
    </>
  )
}

const styles = StyleSheet.create({
  button: { flexShrink: 1, height: 44, flexDirection: 'row', alignItems: 'center', gap: space.s, paddingLeft: space.s },
  title: { flexShrink: 1, color: color.white },
  pressed: { opacity: 0.7 },
})
