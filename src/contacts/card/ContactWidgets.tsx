import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { color, radius, space } from '@/app/theme'
import { IconButton } from '@/app/widgets/IconButton'
import { Text } from '@/app/widgets/Text'

export const PORTRAIT_SIZE = 88

/** The large avatar at the top of a card, with an optional title below it. */
export const Portrait = ({ title, children }: { title?: string; children: ReactNode }) => (
  <View style={styles.portrait}>
    {children}
    {title ? (
      <Text as="title" accessibilityRole="header" selectable style={styles.name}>
        {title}
      </Text>
    ) : null}
  </View>
)

/** A label with its value below it. `children` are shown at the right. */
export const Fields = ({ title, detail, children }: { title: string; detail: string; children?: ReactNode }) => (
  <View style={styles.card}>
    <View style={styles.texts}>
      <Text as="small" style={styles.title}>
        {title}
      </Text>
      <Text selectable>{detail}</Text>
    </View>
    {children}
  </View>
)

type MobileProps = { title: string; mobile: string; onPressMessage: () => void; onPressCall: () => void }

export const Mobile = ({ title, mobile, onPressMessage, onPressCall }: MobileProps) => (
  <Fields title={title} detail={mobile}>
    <IconButton icon="comment" label={`Text ${mobile}`} size={18} color={color.themeBlue} onPress={onPressMessage} />
    <IconButton icon="phone-alt" label={`Call ${mobile}`} size={17} color={color.themeBlue} onPress={onPressCall} />
  </Fields>
)

const styles = StyleSheet.create({
  portrait: { alignItems: 'center', gap: space.m, paddingTop: space.s },
  name: { textAlign: 'center' },
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingLeft: space.l,
    paddingRight: space.xs,
    borderRadius: radius.m,
    backgroundColor: color.themeLightGray,
  },
  texts: { flex: 1, gap: 2, paddingVertical: space.m, paddingRight: space.s },
  title: { color: color.hint },
})
