import { useNavigation } from '@react-navigation/native'
import { Component, type ComponentType, type ReactNode } from 'react'
import { StyleSheet } from 'react-native'
import { submitError } from '@/app/crashReport'
import { useStore } from '@/app/store'
import { strings } from '@/app/strings'
import { color } from '@/app/theme'
import { Button } from '@/app/widgets/Buttons'
import { BackButton, ContainerComponent, TopNavigationBar } from '@/app/widgets/Frame'
import { ListFace } from '@/app/widgets/ListFaces'
import { Spinner } from '@/app/widgets/Spinner'
import { leaveSession } from '@/calls/runCall'
import { HeaderMenu } from '@/frames/HeaderMenu'

type FallbackProps = { onRetry: () => void }
type Props = { name: string; fallback: ComponentType<FallbackProps>; children: ReactNode }

/**
 * An error boundary: if a child throws while rendering, reports the error and renders `fallback` in the child's place.
 */
class Boundary extends Component<Props, { hasFailed: boolean }> {
  state = { hasFailed: false }

  static getDerivedStateFromError = () => ({ hasFailed: true })

  componentDidCatch(error: unknown) {
    submitError(error instanceof Error ? error.message : 'A screen failed', error, this.props.name)
  }

  render() {
    const { fallback: Fallback, children } = this.props
    return this.state.hasFailed ? <Fallback onRetry={() => this.setState({ hasFailed: false })} /> : children
  }
}

/** The error state of a screen, with a button that renders the screen again */
const Failed = ({ onRetry, ...ends }: FallbackProps & { left?: ReactNode; right?: ReactNode }) => (
  <ContainerComponent>
    <TopNavigationBar title={strings.AppName} {...ends} />
    <ListFace
      icon="exclamation-triangle"
      title="This screen couldn’t be shown"
      button={{ title: strings.TryAgain, onPress: onRetry }}
    />
  </ContainerComponent>
)

/** The header's left button: "Back" if there is a screen below, otherwise the menu, from which the user can sign out */
function BackOrMenu({ color }: { color?: string }) {
  const navigation = useNavigation()
  const { user } = useStore('user')
  const { type, index = 0 } = navigation.getState() ?? {}
  if (type === 'stack' && index > 0) return <BackButton color={color} onPress={navigation.goBack} />
  return user.tokenId ? <HeaderMenu /> : null
}

const FailedScreen = ({ onRetry }: FallbackProps) => <Failed onRetry={onRetry} left={<BackOrMenu />} />

/** Shown while the code of a screen is loading */
export function LoadingScreen() {
  const { user } = useStore('user')
  const isSignedIn = Boolean(user.tokenId)
  return (
    <ContainerComponent plain={!isSignedIn}>
      {isSignedIn ? <TopNavigationBar left={<BackOrMenu />} /> : <BackOrMenu color={color.blueText} />}
      <Spinner size="large" style={styles.fill} />
    </ContainerComponent>
  )
}

/** Wraps a screen in an error boundary, so that an error in it doesn't affect other screens. */
export const guarded = (route: string, Screen: ComponentType): ComponentType =>
  function GuardedScreen() {
    return (
      <Boundary name={route} fallback={FailedScreen}>
        <Screen />
      </Boundary>
    )
  }

const FailedApp = ({ onRetry }: FallbackProps) => (
  <Failed
    onRetry={onRetry}
    right={<Button title={strings.Logout} onPress={() => void leaveSession().finally(onRetry)} />}
  />
)

/**
 * The error boundary for everything outside the screens, such as the tab bar and dialogs. "Try Again" renders the whole
 * app again.
 */
export const AppBoundary = ({ children }: { children: ReactNode }) => (
  <Boundary name="AppRoot" fallback={FailedApp}>
    {children}
  </Boundary>
)

const styles = StyleSheet.create({ fill: { flex: 1 } })
