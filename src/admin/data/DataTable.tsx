import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useGo } from '@/app/navigation/go'
import { useParams } from '@/app/navigation/routes'
import { strings } from '@/app/strings'
import { size, space } from '@/app/theme'
import { joinWords } from '@/app/values'
import { wordChoices } from '@/app/widgets/choices'
import { SingleTag } from '@/app/widgets/Choosers'
import { Labelled, SearchBar } from '@/app/widgets/Fields'
import { BackButton, ContainerComponent, TopNavigationBar } from '@/app/widgets/Frame'
import { TwoColumns } from '@/app/widgets/Layout'
import { MayBeOutdated } from '@/app/widgets/ListFaces'
import { Options, type OptionItem } from '@/app/widgets/Options'
import { NoRows, withQuery } from '@/frames/ListScreen'
import { perform } from '@/frames/perform'
import { useSearch } from '@/frames/useSearch'
import { useUpToDate } from '@/frames/useUpToDate'
import { playLongPressHaptic } from '@/platform/haptics'
import { deleteRows, type DataFileRow, type DataPage } from '@/services/dataFiles'
import { Grid } from './Grid'
import { rowsChanged, useColumns, useRows } from './queries'
import { fieldsOf, pageCount, shownOf } from './records'

const PAGE_SIZES = [10, 20, 50, 100, 200]

/** Shows the records of one data file, a page at a time. */
export function DataTable() {
  const { data: file } = useParams<'DataTable'>()
  const { open } = useGo()
  const { text, settledText, ...search } = useSearch(strings.SearchFor)
  const [page, setPage] = useState<DataPage>({ pageSize: 10, pageNum: 1, searchFor: '' })
  if (page.searchFor !== settledText) setPage({ ...page, pageNum: 1, searchFor: settledText })
  const columns = useColumns(file)
  const rows = useRows(file, page)
  const list = withQuery(rows, columns)
  const [menuRow, setMenuRow] = useState<DataFileRow>()

  const toFields = (row: DataFileRow) => fieldsOf(columns.data ?? [], row)
  const remember = useUpToDate({
    data: rows.data,
    recordsIn: (data) => (data as DataFileRow[]).map(toFields),
    idOf: ([id]) => String(id?.value),
  })

  function openRow(row: DataFileRow, forWhat: 'VIEW' | 'EDIT') {
    const data = toFields(row)
    remember(data)
    open('DataEdit', { forWhat, parentData: file, data })
  }

  const actionsOf = (row: DataFileRow): OptionItem[] => [
    { icon: 'eye', title: strings.View, run: () => openRow(row, 'VIEW') },
    { icon: 'pen', title: strings.Edit, run: () => openRow(row, 'EDIT') },
    {
      icon: 'trash-alt',
      title: strings.Delete,
      startsGroup: true,
      run: () => void perform({ send: () => deleteRows(file, row), changed: rowsChanged }),
    },
  ]

  return (
    <ContainerComponent>
      <TopNavigationBar title={file.fileType} left={<BackButton />} />
      <View style={styles.tools}>
        <SearchBar {...search} value={text} isSearching={rows.isPlaceholderData || text !== settledText} />
        <TwoColumns>
          <NumberChoice
            label={strings.GoTo}
            numbers={Array.from({ length: pageCount(file, page.pageSize) }, (_, before) => before + 1)}
            value={page.pageNum}
            onChange={(pageNum) => setPage({ ...page, pageNum })}
          />
          <NumberChoice
            label={strings.PageSize}
            numbers={PAGE_SIZES}
            value={page.pageSize}
            onChange={(pageSize) => setPage({ ...page, pageSize, pageNum: 1 })}
          />
        </TwoColumns>
      </View>
      {columns.data && rows.data?.length ? (
        <Grid
          headers={columns.data}
          rows={rows.data}
          pageKey={JSON.stringify(page)}
          isPending={rows.isPlaceholderData || rows.isPending}
          onPress={(row) => openRow(row, 'VIEW')}
          onLongPress={(row) => {
            playLongPressHaptic()
            setMenuRow(row)
          }}
        />
      ) : (
        <NoRows list={list} empty={{ icon: 'table', title: 'No records' }} isSearch={settledText !== ''} />
      )}
      <MayBeOutdated query={list} />
      {menuRow && (
        <Options
          open
          title={joinWords(...shownOf(menuRow).slice(0, 2))}
          options={actionsOf(menuRow)}
          onClosed={() => setMenuRow(undefined)}
        />
      )}
    </ContainerComponent>
  )
}

type NumberProps = { label: string; numbers: number[]; value: number; onChange: (value: number) => void }

const NumberChoice = ({ label, numbers, value, onChange }: NumberProps) => (
  <Labelled title={`${label}:`}>
    <SingleTag
      label={label}
      placeholder={label}
      choices={wordChoices(numbers.map(String))}
      value={String(value)}
      onChange={(id) => onChange(Number(id))}
    />
  </Labelled>
)

const styles = StyleSheet.create({
  tools: { maxWidth: size.formWidth, gap: space.m, paddingHorizontal: space.l, paddingVertical: space.m },
})
