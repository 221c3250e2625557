import type { ReactNode } from 'react'
import { StyleSheet, View, type TextProps } from 'react-native'
import { KeyboardAwareScrollView } from 'react-native-keyboard-controller'
import { color, fontSize, space } from '@/app/theme'
import { BackButton, ContainerComponent } from '@/app/widgets/Frame'
import { Logo } from '@/app/widgets/Logo'
import { Text } from '@/app/widgets/Text'

type Props = {
  title: ReactNode
  /** A short explanation below the title */
  text?: string
  children: ReactNode
  onBack?: () => void
}

/** The layout of all screens before the sign-in: the logo, a title and a short form. */
export const WelcomePage = ({ title, text, children, onBack }: Props) => (
  <ContainerComponent plain>
    <KeyboardAwareScrollView
      contentContainerStyle={styles.page}
      keyboardShouldPersistTaps="handled"
      bottomOffset={space.xl}
    >
      <View style={styles.form}>
        <View style={styles.head}>
          <Logo />
          <WelcomeTitle accessibilityRole="header">{title}</WelcomeTitle>
          {text && <Text style={styles.text}>{text}</Text>}
        </View>
        {children}
      </View>
    </KeyboardAwareScrollView>
    {onBack && (
      <View style={styles.back}>
        <BackButton color={color.blueText} onPress={onBack} />
      </View>
    )}
  </ContainerComponent>
)

/** The title, or a part of it with another style. */
export const WelcomeTitle = ({ style, ...rest }: TextProps) => <Text {...rest} style={[styles.title, style]} />

const styles = StyleSheet.create({
  page: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: space.xl,
    paddingVertical: space.xxl,
  },
  form: { width: '100%', maxWidth: 420, gap: space.l, paddingHorizontal: space.l },
  head: { alignItems: 'center', gap: space.m, marginBottom: space.l },
  title: { marginTop: space.m, textAlign: 'center', fontSize: fontSize.large, lineHeight: fontSize.large * 1.35 },
  text: { textAlign: 'center', color: color.gray },
  back: { position: 'absolute', top: space.xs, left: space.xs },
})
