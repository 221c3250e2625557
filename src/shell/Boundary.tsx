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

type FaceProps = { onRetry: () => void }
type Props = { name: string; face: ComponentType<FaceProps>; children: ReactNode }

/** What throws while it is drawn is reported and gives way to a face. Everything around it lives on. */
class Boundary extends Component<Props, { hasFailed: boolean }> {
  state = { hasFailed: false }

  static getDerivedStateFromError = () => ({ hasFailed: true })

  componentDidCatch(error: unknown) {
    submitError(error instanceof Error ? error.message : 'A screen failed', error, this.props.name)
  }

  render() {
    const { face: Face, children } = this.props
    return this.state.hasFailed ? <Face onRetry={() => this.setState({ hasFailed: false })} /> : children
  }
}

const Failed = ({ onRetry, ...ends }: FaceProps & { left?: ReactNode; right?: ReactNode }) => (
  <ContainerComponent>
    <TopNavigationBar title={strings.AppName} {...ends} />
    <ListFace
      icon="exclamation-triangle"
      title="This screen couldn’t be shown"
      button={{ title: 'Try Again', onPress: onRetry }}
    />
  </ContainerComponent>
)

/** The way back where a screen lies below; on a tab the menu, and with it the way out. */
function WayOut({ color }: { color?: string }) {
  const navigation = useNavigation()
  const { user } = useStore('user')
  const { type, index = 0 } = navigation.getState() ?? {}
  if (type === 'stack' && index > 0) return <BackButton color={color} onPress={navigation.goBack} />
  return user.tokenId ? <HeaderMenu /> : null
}

const FailedScreen = ({ onRetry }: FaceProps) => <Failed onRetry={onRetry} left={<WayOut />} />

/** Stands in for a screen whose script is still being fetched. */
export function LoadingScreen() {
  const { user } = useStore('user')
  const isSignedIn = Boolean(user.tokenId)
  return (
    <ContainerComponent plain={!isSignedIn}>
      {isSignedIn ? <TopNavigationBar left={<WayOut />} /> : <WayOut color={color.blueText} />}
      <Spinner size="large" style={styles.fill} />
    </ContainerComponent>
  )
}

/** A screen that fails alone. */
export const guarded = (route: string, Screen: ComponentType): ComponentType =>
  function GuardedScreen() {
    return (
      <Boundary name={route} face={FailedScreen}>
        <Screen />
      </Boundary>
    )
  }

const FailedApp = ({ onRetry }: FaceProps) => (
  <Failed
    onRetry={onRetry}
    right={<Button title={strings.Logout} onPress={() => void leaveSession().finally(onRetry)} />}
  />
)

/** For what is drawn outside the screens: the tab bar, questions, a share. The app starts over from here. */
export const AppBoundary = ({ children }: { children: ReactNode }) => (
  <Boundary name="AppRoot" face={FailedApp}>
    {children}
  </Boundary>
)

const styles = StyleSheet.create({ fill: { flex: 1 } })
