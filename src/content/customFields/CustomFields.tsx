import { useGo } from '@/app/navigation/go'
import { strings } from '@/app/strings'
import { isOn } from '@/app/values'
import { customFieldsChanged, useCustomFields } from '@/calls/accountLists'
import { RowLine } from '@/frames/ListRow'
import { AddButton, ListScreen } from '@/frames/ListScreen'
import { deleteAction, editAction } from '@/frames/rowActions'
import { deleteCustomField } from '@/services/customFields'

/** Lists the custom fields: what the account stores about its contacts in addition to their names and numbers. */
export function CustomFields() {
  const { open } = useGo()
  const fields = useCustomFields()
  const add = () => open('AddCustomField', { forWhat: 'ADD' })

  return (
    <ListScreen
      title={strings.CustomFields}
      right={<AddButton label={strings.AddCustomField} onPress={add} />}
      list={fields}
      idOf={({ name }) => name}
      row={({ name, type }) => (
        <>
          <RowLine label={strings.FieldName} isFirst>
            {name}
          </RowLine>
          <RowLine label={strings.FieldType}>{type}</RowLine>
        </>
      )}
      nameOf={({ name }) => name}
      onPress={(data) => open('AddCustomField', { forWhat: 'VIEW', data })}
      actions={(data) => [
        editAction(() => open('AddCustomField', { forWhat: 'EDIT', data })),
        !isOn(data.published) && deleteAction({ send: () => deleteCustomField(data), changed: customFieldsChanged }),
      ]}
      empty={{ icon: 'stream', title: 'No custom fields yet', button: { title: strings.AddNew, onPress: add } }}
    />
  )
}
