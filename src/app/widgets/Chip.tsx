import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native'
import { color, radius, space } from '@/app/theme'
import { IconButton } from './IconButton'
import { Text } from './Text'
import { Touchable } from './Touchable'

export const CHIP_HEIGHT = 32

type Props = {
  label: string
  /** Undefined while the selection can't be changed */
  onRemove?: () => void
  onLongPress?: () => void
  style?: StyleProp<ViewStyle>
}

/** A selected person or client, with a button that removes them from the selection. */
export function Chip({ label, onRemove, onLongPress, style }: Props) {
  const name = (
    <Text as="label" numberOfLines={1} ellipsizeMode="middle" style={styles.label}>
      {label}
    </Text>
  )
  return (
    <View style={[styles.chip, style]}>
      {onLongPress ? (
        <Touchable accessibilityRole="none" onLongPress={onLongPress} style={styles.name} pressed={styles.faint}>
          {name}
        </Touchable>
      ) : (
        <View style={styles.name}>{name}</View>
      )}
      <IconButton
        icon="times-circle"
        label={`Remove ${label}`}
        size={18}
        color={color.white}
        series="remove"
        disabled={!onRemove}
        onPress={() => onRemove?.()}
        style={styles.remove}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  chip: {
    maxWidth: '100%',
    height: CHIP_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    borderRadius: radius.pill,
    backgroundColor: color.blueFill,
  },
  name: { flexShrink: 1, alignSelf: 'stretch', justifyContent: 'center', paddingLeft: space.m },
  label: { color: color.white },
  faint: { opacity: 0.6 },
  remove: { marginVertical: -6, marginHorizontal: -4 },
})
