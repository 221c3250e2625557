import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { strings } from '@/app/strings'
import { space } from '@/app/theme'
import { derived, wordChoices } from '@/app/widgets/choices'
import { SingleTag } from '@/app/widgets/Choosers'
import { EditField, Labelled } from '@/app/widgets/Fields'
import { TwoButtonSheet } from '@/app/widgets/Overlay'
import { useCustomFieldSchema } from '@/calls/accountLists'

type Props = { onPressSave: (change: Record<string, string>) => void; onPressClose: () => void }

/** A sheet in which the user chooses a custom field and a value for all selected contacts. */
export function ContactBulkEditView({ onPressSave, onPressClose }: Props) {
  const names = derived(useCustomFieldSchema(), (schema) => wordChoices(Object.keys(schema)))
  const [field, setField] = useState('')
  const [value, setValue] = useState('')

  return (
    <TwoButtonSheet
      isLow
      title={`${strings.Edit} ${strings.Contact}`}
      cancel={{ title: strings.Cancel, onPress: onPressClose }}
      submit={{ title: strings.Save, disabled: !field || !value, onPress: () => onPressSave({ [field]: value }) }}
    >
      <View style={styles.fields}>
        <Labelled title={strings.FieldToBeUpdated}>
          <SingleTag
            label={strings.FieldToBeUpdated}
            placeholder={`${strings.Select} ${strings.Field}`}
            choices={names}
            value={field}
            onChange={setField}
          />
        </Labelled>
        <EditField title={strings.ContentToBeSet} value={value} onChange={setValue} />
      </View>
    </TwoButtonSheet>
  )
}

const styles = StyleSheet.create({
  fields: { gap: space.l, paddingHorizontal: space.xl, paddingTop: space.l, paddingBottom: space.s },
})
