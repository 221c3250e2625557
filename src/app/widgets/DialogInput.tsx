import { StyleSheet } from 'react-native'
import { color, space } from '@/app/theme'
import { ImageTextButton } from './Buttons'
import { EditField, type FieldKind } from './Fields'
import { Dialog, TwoButtons } from './Overlay'
import { Text } from './Text'

type Props = {
  title: string
  message: string
  value: string
  onChange: (text: string) => void
  /** Shown while the field is empty */
  placeholder: string
  kind?: FieldKind
  maxLength?: number
  link?: { title: string; onPress: () => void }
  cancel: { title: string; onPress: () => void }
  submit: { title: string; onPress: () => void; destroys?: boolean; disabled?: boolean }
  /** Called on the system's back action. Default: the cancel button's action. */
  onClose?: () => void
}

/** A dialog with a single text field. */
export const DialogInput = ({ title, message, link, cancel, submit, onClose, ...field }: Props) => (
  <Dialog title={title} onClose={onClose ?? cancel.onPress} buttons={<TwoButtons cancel={cancel} submit={submit} />}>
    <Text style={styles.text}>{message}</Text>
    <EditField autoFocus {...field} onSubmitEditing={submit.disabled ? undefined : submit.onPress} />
    {link && <ImageTextButton {...link} style={styles.link} />}
  </Dialog>
)

const styles = StyleSheet.create({
  text: { textAlign: 'center', color: color.gray },
  link: { alignSelf: 'center', marginVertical: -space.xs },
})
