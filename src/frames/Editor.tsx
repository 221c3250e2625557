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

/** What the editor's main button does. Most editors have a table of modes, one for each value of `forWhat`. */
export type Mode<F> = {
  title?: string
  button?: string
  /** "foot" puts the button below the fields, for a text that is too long for the header. Default: in the header. */
  buttonAt?: 'foot'
} & (
  | ({
      /** "Save" sends this request. Then the editor closes, together with the view that it was opened from. */
      save: (values: F) => ReturnType<ServerAction['send']>
      /** The editor stays open after the save. */
      stays?: boolean
      /** Only the editor closes, because the view below updates itself. */
      keepsView?: boolean
    } & Omit<ServerAction, 'send' | 'changed'>)
  /** The fields are read-only, and "Edit" runs this. Undefined hides the button, for users who may not edit. */
  | { edit: (() => void) | undefined }
  /** "Next" checks the form and passes its values on, for example to a preview. */
  | { next: (values: F) => unknown }
)

type Props<F extends object> = {
  form: Form<F>
  mode: Mode<F>
  checks?: readonly Check<F>[]
  /** While this returns false, the button is disabled. */
  canSave?: (values: F) => boolean
  /** Refetches the lists that show the record. */
  onSaved?: ServerAction['changed']
  /** Replaces the "Back" button in the header */
  left?: ReactNode
  /** Shown below the fields, and below the button if that is at the foot */
  belowButton?: ReactNode
  /** Shown at the bottom of the screen; doesn't scroll */
  footer?: ReactNode
  children: ReactNode
}

/**
 * The screen of every editor: header, fields, checks and saving. The children are its fields, usually those of
 * FormFields.tsx.
 */
export function Editor<F extends object>(props: Props<F>) {
  const { form, mode, checks = [], canSave, onSaved, left, belowButton, footer, children } = props
  const isBlocked = useValue(form, (values) => canSave?.(values) === false)
  const { close } = useGo()
  const navigation = useNavigation()
  const isSubmitting = useRef(false)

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
    // During the transition to another screen this one still receives taps.
    if (isSubmitting.current || !navigation.isFocused()) return
    isSubmitting.current = true
    void submit().finally(() => {
      isSubmitting.current = false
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
 * Loads the record of an editor and then renders the editor. Cached data isn't enough: it waits for a new reply, so
 * that no old values can be saved. Later replies are ignored, so that they don't replace the user's input.
 */
export function WithRecord<T>({ title, record: { data, isError, isFetching, refetch }, children }: RecordProps<T>) {
  const [loaded, setLoaded] = useState<{ record: T }>()
  if (!loaded && data !== undefined && !isFetching && !isError) setLoaded({ record: data })
  if (loaded) return children(loaded.record)

  return (
    <ContainerComponent>
      <TopNavigationBar title={title} left={<BackButton />} />
      <NotLoaded what="This" query={{ isError, isFetching, refetch }} />
    </ContainerComponent>
  )
}
