import { StyleSheet } from 'react-native'
import { useGo } from '@/app/navigation/go'
import { strings } from '@/app/strings'
import { color, space } from '@/app/theme'
import { TagIcon } from '@/app/widgets/Tags'
import { Text } from '@/app/widgets/Text'
import { keywordsChanged, useKeywordLimit, useKeywords } from '@/calls/accountLists'
import { RowLine } from '@/frames/ListRow'
import { AddButton, ListScreen, withQuery } from '@/frames/ListScreen'
import { deleteAction, editAction } from '@/frames/rowActions'
import { deleteShortCodeKeyword, type ShortCodeKeyword } from '@/services/keywords'

/** Lists the account's keywords, and shows how many keywords it may have. */
export function ShortcodeKeywords() {
  const { open } = useGo()
  const limit = useKeywordLimit()
  const keywords = useKeywords()
  const hasRoom = keywords.data !== undefined && keywords.data.length < (limit.data ?? 0)
  const add = () => open('AddShortcode', { forWhat: 'ADD' })

  return (
    <ListScreen
      title={strings.ShortCodeKeywords}
      right={hasRoom && <AddButton label={strings.NewKeyword} onPress={add} />}
      above={limit.data !== undefined && <KeywordLimit count={limit.data} />}
      list={withQuery(keywords, limit)}
      idOf={({ id }) => id}
      row={(keyword) => <KeywordRow {...keyword} />}
      nameOf={({ keyword }) => keyword ?? ''}
      onPress={(data) => open('AddShortcode', { forWhat: 'VIEW', data })}
      actions={(data) => [
        editAction(() => open('AddShortcode', { forWhat: 'EDIT', data })),
        deleteAction({
          send: () => deleteShortCodeKeyword(data.id),
          changed: keywordsChanged,
          done: 'Shortcode keywords deleted successfully.',
        }),
      ]}
      empty={{
        icon: 'hashtag',
        title: 'No keywords yet',
        button: hasRoom ? { title: strings.AddNew, onPress: add } : undefined,
      }}
    />
  )
}

const KeywordLimit = ({ count }: { count: number }) => (
  <Text style={styles.limit}>
    {strings.AllocatedKeywordCount}: <Text as="strongName">{count}</Text>
  </Text>
)

const KeywordRow = ({ keyword, listShortName, tagDetails }: ShortCodeKeyword) => (
  <>
    <RowLine label={strings.Keyword} isFirst>
      {keyword}
    </RowLine>
    <RowLine label={`${strings.ContactList}/${strings.Tag}`}>
      {tagDetails?.tagName ? (
        <>
          <TagIcon tag={tagDetails} />{' '}
        </>
      ) : null}
      {listShortName || tagDetails?.tagName}
    </RowLine>
  </>
)

const styles = StyleSheet.create({
  limit: {
    paddingHorizontal: space.l,
    paddingVertical: space.m,
    color: color.gray,
    backgroundColor: color.themeLightGray,
  },
})
