import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { KeyboardAwareScrollView } from 'react-native-keyboard-controller'
import { color, space } from '../app/theme'
import { BackButton, ContainerComponent } from '../app/widgets/Frame'
import { Logo } from '../app/widgets/Logo'

type Props = { title: ReactNode; children: ReactNode; onBack?: () => void }

/** The white page of everything that happens before there is a session: the logo, a title, a short form. */
export const WelcomePage = ({ title, children, onBack }: Props) => (
  <ContainerComponent plain>
    <KeyboardAwareScrollView contentContainerStyle={styles.page} keyboardShouldPersistTaps="handled" bottomOffset={space.xl}>
      <View style={styles.form}>
        <View style={styles.head}>
          <Logo />
          {title}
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

const styles = StyleSheet.create({
  page: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', paddingHorizontal: space.xl, paddingVertical: space.xxl },
  form: { width: '100%', maxWidth: 420, gap: space.l, paddingHorizontal: space.l },
  head: { alignItems: 'center', gap: space.xl, marginBottom: space.l },
  back: { position: 'absolute', top: space.xs, left: space.xs },
})
