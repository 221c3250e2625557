import { useRef, type ReactNode } from 'react'
import { ActivityIndicator, StyleSheet, View } from 'react-native'
import { color, space } from '@/app/theme'
import type { Glyph } from '@/app/widgets/AppIcon'
import { IconButton } from '@/app/widgets/IconButton'
import { ListFace } from '@/app/widgets/ListFaces'
import { Sheet } from '@/app/widgets/Sheet'

type Props = {
  open: boolean
  title: string
  onClosed: () => void
  /** A button of the header, which leads on from the sheet */
  action?: Glyph & { label: string; run: () => void }
  /** Given a function that closes the sheet and then does what was chosen. Of two quick taps the first counts. */
  children: (choose: (run: () => void) => void) => ReactNode
}

/** A sheet from which one thing is chosen for a message. */
export function ContentSheet({ open, title, onClosed, action, children }: Props) {
  const chosen = useRef<() => void>(undefined)

  function finish() {
    const run = chosen.current
    chosen.current = undefined
    onClosed()
    run?.()
  }

  const chooser = (close: () => void) => (run: () => void) => {
    chosen.current ??= run
    close()
  }

  return (
    <Sheet open={open} title={title} onClosed={finish}>
      {(close) => (
        <>
          {action && (
            <IconButton {...action} size={24} onPress={() => chooser(close)(action.run)} style={styles.action} />
          )}
          {children(chooser(close))}
        </>
      )}
    </Sheet>
  )
}

type FacesProps<T> = {
  list: { data?: readonly T[]; isFetching?: boolean; refetch?: () => unknown }
  empty: Parameters<typeof ListFace>[0]
  children: (items: readonly T[]) => ReactNode
}

/** A list of the server inside a sheet: loading, failed, empty or filled. */
export function SheetFaces<T>({ list: { data, isFetching, refetch }, empty, children }: FacesProps<T>) {
  if (data?.length) return children(data)
  const retry = { title: 'Try Again', onPress: () => void refetch?.() }
  return (
    <View style={styles.face}>
      {data && <ListFace {...empty} />}
      {!data && isFetching && <ActivityIndicator size="large" color={color.themeBlue} accessibilityLabel="Loading" />}
      {!data && !isFetching && <ListFace icon="exclamation-triangle" title="This couldn’t be loaded" button={retry} />}
    </View>
  )
}

const styles = StyleSheet.create({
  action: { marginLeft: space.s },
  face: { height: 300, justifyContent: 'center' },
})
