import { StyleSheet } from 'react-native'
import { strings } from '@/app/strings'
import { color, radius, space } from '@/app/theme'
import { AppIcon } from '@/app/widgets/AppIcon'
import { FormBody } from '@/app/widgets/Form'
import { BackButton, ContainerComponent, TopNavigationBar } from '@/app/widgets/Frame'
import { Text } from '@/app/widgets/Text'
import { Touchable } from '@/app/widgets/Touchable'
import { fail } from '@/calls/runCall'
import { presentShortcut } from '@/platform/voiceShortcuts'
import { getShortcutList } from './shortcuts'

/** Lists the voice shortcuts. Tapping one opens the system's sheet that adds the shortcut to Siri. */
export function AddSiri() {
  return (
    <ContainerComponent>
      <TopNavigationBar title={strings.AddToSiri} left={<BackButton />} />
      <FormBody>
        {getShortcutList().map((shortcut) => (
          <Touchable
            key={shortcut.activityType}
            accessibilityLabel={shortcut.title}
            onPress={() => void presentShortcut(shortcut).catch(fail)}
            style={styles.box}
          >
            <Text as="name" style={styles.title}>
              {shortcut.title}
            </Text>
            <AppIcon name="plus" size={16} color={color.themeBlue} />
          </Touchable>
        ))}
      </FormBody>
    </ContainerComponent>
  )
}

const styles = StyleSheet.create({
  box: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    padding: space.l,
    borderWidth: 1,
    borderColor: color.themeDarkGray,
    borderRadius: radius.m,
  },
  title: { flex: 1 },
})
