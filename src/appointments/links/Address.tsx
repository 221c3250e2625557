import { StyleSheet } from 'react-native'
import { openLink } from '@/app/openLink'
import { color } from '@/app/theme'
import { Text } from '@/app/widgets/Text'
import { Touchable } from '@/app/widgets/Touchable'

/** The address of a booking link. If it is a web address, a press opens it in the browser. */
export const Address = ({ url, isInRow }: { url: string; isInRow?: boolean }) => (
  <Touchable
    accessibilityRole="link"
    disabled={!/^https?:\/\//i.test(url)}
    onPress={() => void openLink(url)}
    hitSlop={isInRow ? 8 : undefined}
    style={isInRow ? styles.inRow : styles.alone}
    pressed={styles.pressed}
  >
    <Text as={isInRow ? 'preview' : 'body'} numberOfLines={isInRow ? 2 : undefined} style={styles.text}>
      {url}
    </Text>
  </Touchable>
)

const styles = StyleSheet.create({
  inRow: { alignSelf: 'flex-start', maxWidth: '100%' },
  alone: { minHeight: 44 },
  pressed: { opacity: 0.6 },
  text: { color: color.blueText, textDecorationLine: 'underline' },
})
