import dayjs from 'dayjs'
import { StyleSheet, View } from 'react-native'
import { serverTime } from '@/app/dateUtils'
import { useStore } from '@/app/store'
import { strings } from '@/app/strings'
import { capitalizeFirstLetter } from '@/app/stringUtils'
import { color, radius, space } from '@/app/theme'
import { showTime } from '@/app/timeOfDay'
import { clientLine } from '@/app/values'
import { AppIcon } from '@/app/widgets/AppIcon'
import { NO_VALUE } from '@/app/widgets/Fields'
import { TagWrap } from '@/app/widgets/Tags'
import { Text } from '@/app/widgets/Text'
import { tagsWith } from '@/blasts/queries'
import type { Blast } from '@/blasts/readBlast'
import { RowHead } from '@/frames/ListRow'
import type { CustomerTag } from '@/services/records'

export const BlastIcon = ({ blast: { family, mediaIds } }: { blast: Blast }) => (
  <View style={styles.icon}>
    <AppIcon name={family === 'drip' ? 'bullhorn' : mediaIds.length > 0 ? 'image' : 'align-left'} size={14} />
  </View>
)

/** The row of a blast or template. Templates only have the ids of suppressed tags: `accountTags` has their names. */
export function BlastView({ blast, accountTags = [] }: { blast: Blast; accountTags?: CustomerTag[] }) {
  const { isSupport } = useStore('isSupport')
  const isTemplate = blast.from === 'TEMPLATE'
  return (
    <>
      <RowHead title={blast.name || NO_VALUE} subtitle={isSupport && !isTemplate ? clientLine(blast) : ''} />
      {blast.family === 'drip' && !isTemplate ? (
        <Text as="small" style={styles.faint}>
          {strings.Status}: <Text as="smallStrong">{blast.isActive ? 'ACTIVE' : 'INACTIVE'}</Text>
          {`  ${strings.Step}: `}
          <Text as="smallStrong">{blast.steps.length || NO_VALUE}</Text>
        </Text>
      ) : (
        <View style={styles.state}>
          <Text as="smallStrong" style={styles.faint}>
            {isTemplate ? capitalizeFirstLetter(blast.access ?? '') : blast.status}
          </Text>
          <Text as="small" style={styles.faint}>
            {timeOf(blast)}
          </Text>
        </View>
      )}
      <TagWrap tags={blast.tags} />
      <TagWrap
        label={`${strings.Suppress}:`}
        tags={tagsWith(blast.suppressTagIds, [...blast.suppressTags, ...accountTags])}
      />
    </>
  )
}

function timeOf({ from, publishedOn, isTimed, startDate, window }: Blast) {
  if (from === 'TEMPLATE') return serverTime(publishedOn)?.format('ddd, MMM D, h:mm A')
  if (!isTimed || !startDate) return ''
  return [dayjs(startDate).format('ddd, MMM D'), showTime(window.from)].filter(Boolean).join(', ')
}

const styles = StyleSheet.create({
  icon: {
    width: 32,
    height: 32,
    marginTop: space.m,
    alignSelf: 'flex-start',
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.pill,
    backgroundColor: color.themeIconBg,
  },
  faint: { color: color.themeIconGray },
  state: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: space.s },
})
