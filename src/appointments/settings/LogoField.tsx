import { Image } from 'expo-image'
import { StyleSheet, View } from 'react-native'
import { submitError } from '@/app/crashReport'
import { color, radius, space } from '@/app/theme'
import { showProblem } from '@/app/toast'
import { AppIcon } from '@/app/widgets/AppIcon'
import { Text } from '@/app/widgets/Text'
import { Touchable } from '@/app/widgets/Touchable'
import type { LocalFile } from '@/platform/files'
import { pickSquarePicture } from '@/platform/pickers'
import type { Control } from './setting'

export type Logo = { url: string; picked?: LocalFile }

const SIDE = 400

export function LogoField({ label, value, onChange }: Control<Logo>) {
  const pick = () =>
    pickSquarePicture(SIDE).then(
      (picked) => picked && onChange({ url: picked.path, picked }),
      (error: unknown) => {
        submitError('The logo couldn’t be picked', error, 'ApptAppearance')
        showProblem('This picture can’t be used.')
      },
    )

  return (
    <View style={styles.field}>
      <Touchable accessibilityLabel={label} onPress={() => void pick()} style={styles.square}>
        {value.url ? (
          <Image source={value.url} accessibilityLabel="" contentFit="contain" style={styles.logo} />
        ) : (
          <AppIcon name="image" size={32} color={color.themeDarkGray} />
        )}
        <View style={styles.pen}>
          <AppIcon name="pen" size={12} color={color.white} />
        </View>
      </Touchable>
      <Text as="label" style={styles.label}>
        {label} *
      </Text>
    </View>
  )
}

const styles = StyleSheet.create({
  field: { alignItems: 'center', gap: space.m },
  square: {
    width: 120,
    height: 120,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.m,
    borderWidth: 1,
    borderColor: color.themeDarkGray,
  },
  logo: { width: '100%', height: '100%', borderRadius: radius.m - 1 },
  pen: {
    position: 'absolute',
    right: -space.s,
    bottom: -space.s,
    padding: space.s,
    borderRadius: radius.pill,
    backgroundColor: color.blueFill,
  },
  label: { color: color.gray },
})
