import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { color, radius, space } from '@/app/theme'

/** A speech bubble with a message and its files, as the customer's phone will show them. */
export const Bubble = ({ children }: { children: ReactNode }) => <View style={styles.bubble}>{children}</View>

const styles = StyleSheet.create({
  bubble: {
    gap: space.m,
    padding: space.l,
    borderRadius: radius.l,
    borderBottomLeftRadius: radius.s,
    backgroundColor: color.themeMidGray,
  },
})
