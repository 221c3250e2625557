import { useGo } from '@/app/navigation/go'
import { useParams } from '@/app/navigation/routes'
import { strings } from '@/app/strings'
import { Button } from '@/app/widgets/Buttons'
import { EditField } from '@/app/widgets/Fields'
import { FormBody } from '@/app/widgets/Form'
import { ContainerComponent, TopNavigationBar } from '@/app/widgets/Frame'
import { numberLists } from './numberLists'

/** The screen with the details of a blocked, restricted, wrong or do-not-text number. */
export function NumberDetail() {
  const { forWhat, item } = useParams<'ContactDetail'>()
  const { title, formRoute, detailLines, update } = numberLists[forWhat]
  const { open, backToFirst } = useGo()
  const edit = () => open(formRoute, { forWhat: 'EDIT_CONTACT', data: item })

  return (
    <ContainerComponent>
      <TopNavigationBar
        title={title}
        left={<Button title={strings.Cancel} onPress={backToFirst} />}
        right={update && <Button title={strings.Edit} onPress={edit} />}
      />
      <FormBody>
        {detailLines(item).map(([label, value]) => (
          <EditField
            key={label}
            title={label}
            value={value ?? ''}
            onChange={() => undefined}
            editable={false}
            multiline={label === strings.Reason}
          />
        ))}
      </FormBody>
    </ContainerComponent>
  )
}
