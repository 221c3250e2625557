import { useGo } from '@/app/navigation/go'
import { strings } from '@/app/strings'
import { color } from '@/app/theme'
import { Text } from '@/app/widgets/Text'
import { runRead, unlessBusy } from '@/calls/runCall'
import { HeaderMenu } from '@/frames/HeaderMenu'
import { RowHead, RowLine } from '@/frames/ListRow'
import { ListScreen } from '@/frames/ListScreen'
import type { RowAction } from '@/frames/rowActions'
import { getAllDataFileHelp, type DataFileType } from '@/services/dataFiles'
import { useDataFiles } from './queries'

const WITHOUT_HELP = 'Customer Contacts with Birthdates'

/** Lists the files in which the server stores the business's own data. */
export function Data() {
  const { open } = useGo()
  const files = useDataFiles()

  const help = (file: DataFileType): RowAction => ({
    key: 'HELP',
    icon: 'info-circle',
    title: strings.Info,
    side: 'right',
    run: unlessBusy(() => runRead(getAllDataFileHelp(file), (data) => open('DataHelp', { data }))),
  })

  return (
    <ListScreen
      title={strings.DataFiles}
      left={<HeaderMenu />}
      list={files}
      idOf={({ fileTypeId, fileType }) => fileTypeId ?? fileType ?? ''}
      row={(file) => <DataView file={file} />}
      nameOf={({ fileType }) => fileType ?? ''}
      onPress={(data) => open('DataTable', { data })}
      actions={(file) => [file.fileType !== WITHOUT_HELP && help(file)]}
      empty={{ icon: 'database', title: 'No data files yet' }}
    />
  )
}

const DataView = ({ file: { fileType, countRecords, lastUpdateDate } }: { file: DataFileType }) => (
  <>
    <RowHead title={fileType} />
    <RowLine label={strings.Records}>{countRecords || 0}</RowLine>
    {lastUpdateDate ? (
      <Text as="small" style={{ color: color.hint }}>
        {lastUpdateDate}
      </Text>
    ) : null}
  </>
)
