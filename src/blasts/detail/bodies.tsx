import dayjs from 'dayjs'
import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { strings } from '@/app/strings'
import { space } from '@/app/theme'
import { showTimeRange } from '@/app/timeOfDay'
import { joinWords } from '@/app/values'
import { showDays } from '@/app/weekDays'
import { Bubble } from '@/app/widgets/Bubble'
import { NO_VALUE } from '@/app/widgets/Fields'
import { Section } from '@/app/widgets/Layout'
import { StatusSwitch } from '@/app/widgets/Switch'
import { Text } from '@/app/widgets/Text'
import { TagFact } from '@/blasts/Facts'
import { BLAST_FAMILIES } from '@/blasts/families'
import { blastsChanged, readDripStatus, tagsWith } from '@/blasts/queries'
import type { Blast } from '@/blasts/readBlast'
import { useAllTags } from '@/calls/lists'
import { busy, checkedBy } from '@/calls/runCall'
import { SelectMedia } from '@/composer/SelectMedia'
import { perform } from '@/frames/perform'
import { activateDeactivateCampaign } from '@/services/dripCampaigns'
import { ofClients } from '@/services/send'

type Props = { blast: Blast }

const showDay = (day?: string) => (day ? dayjs(day).format('MMM D, YYYY') : '')

/** The details of a one-time or recurring blast */
export const MessageBody = ({ blast }: Props) => (
  <>
    <Message
      message={blast.message}
      mediaIds={blast.mediaIds}
      clientIds={blast.family === 'oneTime' ? ofClients().clientIds : undefined}
    />
    <Details blast={blast} />
    <Section title={strings.Scheduled}>
      <Lines lines={[showDay(blast.startDate), showTimeRange(blast.window)]} />
    </Section>
    <Section title={strings.WhenToResumeSending} subtitle={strings.IfVolumeOverDailyLimit}>
      <Lines lines={[showDays(blast.days), showTimeRange(blast.resumeWindow)]} />
    </Section>
    {blast.family === 'recurring' && (
      <Section title={strings.WhenToRepeatTextBlast}>
        <View style={styles.lines}>
          <Text>
            {strings.RepeatEvery} <Text as="name">{joinWords(blast.repeat.number || 0, blast.repeat.interval)}</Text>
          </Text>
          {blast.from === 'BLAST' && (
            <Text>
              {strings.Ends}: <Text as="name">{showDay(blast.endDate) || NO_VALUE}</Text>
            </Text>
          )}
        </View>
      </Section>
    )}
  </>
)

function titleOf({ beforeOrAfter, reminderNumber, reminderType }: Blast['steps'][number], index: number) {
  const timing = joinWords(beforeOrAfter, reminderNumber, reminderType)
  return joinWords(`${strings.Message} #${index + 1}`, timing && `(${timing})`)
}

export const DripBody = ({ blast }: Props) => (
  <>
    {blast.from === 'BLAST' && <DripSwitch blast={blast} />}
    <Details blast={blast} />
    <Section title={strings.SendOn}>
      <Lines lines={[showDays(blast.days), showTimeRange(blast.window)]} />
    </Section>
    {blast.steps.map((step, index) => (
      <Section key={index} title={titleOf(step, index)}>
        <Message {...step} />
      </Section>
    ))}
  </>
)

/** Switches a drip campaign on or off. The switch moves at once, and back if the server hasn't changed the status. */
function DripSwitch({ blast }: Props) {
  const [switchedTo, setSwitchedTo] = useState<boolean>()
  const [listedStatus, setListedStatus] = useState(blast.isActive)
  // A newer status from the list replaces the switch's own.
  if (listedStatus !== blast.isActive) {
    setListedStatus(blast.isActive)
    setSwitchedTo(undefined)
  }
  const isOn = switchedTo ?? blast.isActive

  async function onChange(on: boolean) {
    if (busy.get() > 0) return
    setSwitchedTo(on)
    const request = {
      id: blast.id,
      campaignId: BLAST_FAMILIES.drip.campaignId,
      status: on ? 'activate' : 'deactivate',
    } as const
    const isDone = await perform({
      send: () => checkedBy(activateDeactivateCampaign(request), async () => (await readDripStatus(blast.id)) === on),
      changed: () => blastsChanged('drip'),
      done: strings.DripCampaignStatusChangeSuccessfully,
    })
    // Sets it again after a success: meanwhile the list may have arrived with the status from before this switch.
    setSwitchedTo(isDone ? on : switchedTo)
  }

  return <StatusSwitch label={strings.CampaignStatus} isOn={isOn} value={isOn} onChange={(on) => void onChange(on)} />
}

const Message = ({ message, mediaIds, clientIds }: Pick<Blast, 'message' | 'mediaIds'> & { clientIds?: string }) => (
  <Bubble>
    <Text selectable>{message}</Text>
    <SelectMedia media={mediaIds} clientIds={clientIds} />
  </Bubble>
)

function Details({ blast }: Props) {
  const known = [...blast.suppressTags, ...(useAllTags().data ?? [])]
  return (
    <Section title={strings.Details}>
      <Text>{blast.name || NO_VALUE}</Text>
      <TagFact label={strings.SendTo} tags={blast.tags} />
      <TagFact label={strings.Suppress} tags={tagsWith(blast.suppressTagIds, known)} />
    </Section>
  )
}

const Lines = ({ lines }: { lines: string[] }) => (
  <View style={styles.lines}>
    {(lines.some(Boolean) ? lines.filter(Boolean) : [NO_VALUE]).map((line) => (
      <Text key={line}>{line}</Text>
    ))}
  </View>
)

const styles = StyleSheet.create({
  lines: { gap: space.xs },
})
