import { useNavigation } from '@react-navigation/native'
import { useRef, useState, type ReactNode } from 'react'
import { Keyboard } from 'react-native'
import { useGo } from '@/app/navigation/go'
import { strings } from '@/app/strings'
import { BottomFlatButton, Button } from '@/app/widgets/Buttons'
import type { QueryState } from '@/app/widgets/choices'
import { FormBody } from '@/app/widgets/Form'
import { BackButton, ContainerComponent, TopNavigationBar } from '@/app/widgets/Frame'
import { NotLoaded } from '@/app/widgets/ListFaces'
import { ReadOnly, useValue, type Check, type Form } from './form'
import { perform, type ServerAction } from './perform'

/** What the editor is opened for. An editor keeps a table of these, one for each `forWhat`. */
export type Mode<F> = {
  title?: string
  button?: string
  /** A button whose words would push the title out of the header stands below the fields. */
  buttonAt?: 'foot'
} & (
  | ({
      /** "Save" sends this, and the editor closes, with the view that it was opened from. */
      save: (values: F) => ReturnType<ServerAction['send']>
      /** The editor stays open after the save. */
      stays?: boolean
      /** The view below it stays open, and shows by itself what was saved. */
      keepsView?: boolean
    } & Omit<ServerAction, 'send' | 'changed'>)
  /** Nothing can be changed; "Edit" runs this. Who may only look has no button. */
  | { edit: (() => void) | undefined }
  /** "Next" hands the checked values on, to a preview for instance. */
  | { next: (values: F) => unknown }
)

type Props<F extends object> = {
  form: Form<F>
  mode: Mode<F>
  checks?: readonly Check<F>[]
  /** Until it holds, the button stands at half opacity. */
  canSave?: (values: F) => boolean
  /** Tells the lists. The editor waits for them, so that none shows an old value when it closes. */
  onSaved?: ServerAction['changed']
  /** In place of "Back" */
  left?: ReactNode
  /** Stands below a button at the foot. */
  belowButton?: ReactNode
  /** Stands below the fields and doesn't scroll. */
  footer?: ReactNode
  children: ReactNode
}

/** The frame of every editor. Its children are the fields of `FormFields`, and whatever else reads the form. */
export function Editor<F extends object>(props: Props<F>) {
  const { form, mode, checks = [], canSave, onSaved, left, belowButton, footer, children } = props
  const isBlocked = useValue(form, (values) => canSave?.(values) === false)
  const { close } = useGo()
  const navigation = useNavigation()
  const isUnderWay = useRef(false)

  async function submit() {
    if ('edit' in mode) return mode.edit?.()
    if (!form.passes(checks)) return
    Keyboard.dismiss()
    if ('next' in mode) return mode.next(form.get())
    const isSaved = await perform({ ...mode, send: () => mode.save(form.get()), changed: onSaved })
    if (isSaved) form.markSaved()
    if (isSaved && !mode.stays) close({ keepsView: mode.keepsView })
  }

  const onPress = () => {
    // A screen that slides away can still be tapped.
    if (isUnderWay.current || !navigation.isFocused()) return
    isUnderWay.current = true
    void submit().finally(() => {
      isUnderWay.current = false
    })
  }

  const isAtFoot = mode.buttonAt === 'foot'
  const hasButton = !('edit' in mode) || mode.edit !== undefined
  const button = mode.button ?? ('edit' in mode ? strings.Edit : 'next' in mode ? strings.Next : strings.Save)
  return (
    <ContainerComponent>
      <TopNavigationBar
        title={mode.title}
        left={left ?? <BackButton />}
        right={hasButton && !isAtFoot && <Button title={button} onPress={onPress} disabled={isBlocked} />}
      />
      <ReadOnly value={'edit' in mode}>
        <FormBody>
          {children}
          {hasButton && isAtFoot && <BottomFlatButton title={button} onPress={onPress} disabled={isBlocked} />}
          {belowButton}
        </FormBody>
        {footer}
      </ReadOnly>
    </ContainerComponent>
  )
}

type RecordProps<T> = { title: string; record: QueryState<T>; children: (record: T) => ReactNode }

/**
 * Stands in for an editor until its record has arrived, fresh from the server: nothing can be saved before. Later
 * replies never reach the form.
 */
export function WithRecord<T>({ title, record: { data, isError, isFetching, refetch }, children }: RecordProps<T>) {
  const [arrived, setArrived] = useState<{ record: T }>()
  if (!arrived && data !== undefined && !isFetching && !isError) setArrived({ record: data })
  if (arrived) return children(arrived.record)

  return (
    <ContainerComponent>
      <TopNavigationBar title={title} left={<BackButton />} />
      <NotLoaded what="This" asked={{ isError, isFetching, refetch }} />
    </ContainerComponent>
  )
}
