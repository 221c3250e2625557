import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { strings } from '@/app/strings'
import { color, space } from '@/app/theme'
import { isOn } from '@/app/values'
import { BottomFlatButton } from '@/app/widgets/Buttons'
import { placeKey } from '@/app/widgets/doubleTap'
import { EditField } from '@/app/widgets/Fields'
import { IconButton } from '@/app/widgets/IconButton'
import { TwoButtonSheet } from '@/app/widgets/Overlay'
import { Text } from '@/app/widgets/Text'
import type { AppointmentStatus } from '@/services/appointments'
import { Opener } from './Opener'
import { recordsIn, type Control, type Setting } from './setting'

type Status = { name: string; published: boolean }

export const statuses: Setting<Status[]> = {
  name: 'appointment_statuses',
  label: strings.ManageAppointmentStatuses,
  control: ApptStatus,
  read: (stored) =>
    recordsIn<AppointmentStatus>(stored).map(({ name, published }) => ({
      name: name ?? '',
      published: isOn(published),
    })),
  write: (list) => list,
}

/**
 * Edits the list of appointment statuses in a sheet. The sheet changes a copy, which only "Submit" puts into the form.
 * After "Cancel" the copy is kept for the next time that the sheet opens.
 */
function ApptStatus({ label, value, onChange }: Control<Status[]>) {
  const [isOpen, setOpen] = useState(false)
  const [copy, setCopy] = useState(value)
  const [newName, setNewName] = useState<string>()

  const close = () => setOpen(false)
  /** Adds the typed status to the copy, and returns the copy. */
  const add = () => {
    if (!newName?.trim()) return copy
    const added = [...copy, { name: newName, published: false }]
    setCopy(added)
    setNewName('')
    return added
  }
  const toggle = (status: Status) =>
    setCopy(copy.map((each) => (each === status ? { ...status, published: !status.published } : each)))

  return (
    <>
      <Opener icon="pen" label={label} count={value.length} onPress={() => setOpen(true)} />
      {isOpen && (
        <TwoButtonSheet
          isLow
          title={strings.AppointmentStatuses}
          action={<IconButton icon="plus" label="New Status" onPress={() => setNewName(newName ?? '')} />}
          cancel={{ title: strings.Cancel, onPress: close }}
          submit={{
            title: strings.Submit,
            onPress() {
              onChange(add())
              close()
            },
          }}
        >
          <View style={styles.list}>
            {newName !== undefined && (
              <View style={styles.adding}>
                <View style={styles.wide}>
                  <EditField
                    autoFocus
                    placeholder={strings.Status}
                    value={newName}
                    onChange={setNewName}
                    onSubmitEditing={add}
                  />
                </View>
                <BottomFlatButton
                  kind="second"
                  title={strings.Add}
                  disabled={!newName.trim()}
                  onPress={add}
                  style={styles.add}
                />
              </View>
            )}
            {copy.map((status, place) => (
              <View key={placeKey(copy, place)} style={styles.row}>
                <Text numberOfLines={1} style={styles.wide}>
                  {status.name}
                </Text>
                <Text as="small" style={styles.state}>
                  {status.published ? 'Published' : 'Not published'}
                </Text>
                <IconButton
                  icon={status.published ? 'upload' : 'backspace'}
                  label={`Publish ${status.name}`}
                  isOn={status.published}
                  size={16}
                  color={status.published ? color.themeBlue : undefined}
                  onPress={() => toggle(status)}
                />
                <IconButton
                  icon="trash-alt"
                  label={`${strings.Delete} ${status.name}`}
                  size={16}
                  color={color.redStrong}
                  onPress={() => setCopy(copy.filter((each) => each !== status))}
                />
              </View>
            ))}
          </View>
        </TwoButtonSheet>
      )}
    </>
  )
}

const styles = StyleSheet.create({
  list: { paddingTop: space.l },
  adding: { flexDirection: 'row', gap: space.s, paddingHorizontal: space.l, paddingBottom: space.m },
  wide: { flex: 1 },
  add: { minWidth: 0, paddingHorizontal: space.l },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    marginLeft: space.l,
    paddingRight: space.s,
    borderTopWidth: 1,
    borderTopColor: color.hairline,
  },
  state: { color: color.hint, marginLeft: space.s },
})
