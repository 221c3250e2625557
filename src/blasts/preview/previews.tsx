import dayjs from 'dayjs'
import { Fragment, useState } from 'react'
import { money } from '@/app/figures'
import { useParams } from '@/app/navigation/routes'
import { strings } from '@/app/strings'
import { readDay } from '@/app/timeOfDay'
import { isOn, joinWords, splitIds } from '@/app/values'
import { Bubble } from '@/app/widgets/Bubble'
import { CheckBox } from '@/app/widgets/Buttons'
import { Text } from '@/app/widgets/Text'
import { Fact } from '@/blasts/Facts'
import { tagsWith } from '@/blasts/queries'
import { ownAccount, useAllTags } from '@/calls/lists'
import { fail, Refused, unlessBusy } from '@/calls/runCall'
import { TenDlcWarningPrompt } from '@/calls/tenDlcWarning'
import { FileTiles } from '@/composer/FileTile'
import { SelectMedia } from '@/composer/SelectMedia'
import type { BlastPreview, DripPreview } from '@/services/blastRecords'
import { saveDripCampaign } from '@/services/dripCampaigns'
import { createRecurringTextBlast, updateRecurringTextBlast } from '@/services/recurringBlasts'
import { ofClients } from '@/services/send'
import type { PreviewTestSendRequest } from '@/services/testSend'
import { createTextBlast, updateTextBlast } from '@/services/textBlasts'
import { LinkedText } from './LinkedText'
import { Preview, useSubmit } from './Preview'

export function PreviewBlast() {
  const { forWhat, previewParams } = useParams<'PreviewBlast'>()
  const submit = useSubmit('oneTime')

  const update = () => submit({ send: () => updateTextBlast(previewParams), done: strings.TextBlastUpdateSuccessfully })
  const create = (tenDlcVerification = true): Promise<void> =>
    submit({
      send: () => createTextBlast({ ...previewParams, tenDlcVerification }),
      done: strings.TextBlastCreateSuccessfully,
      failure: {
        onRefused: (result) =>
          result.data.status === 'warning'
            ? TenDlcWarningPrompt(
                result.message,
                unlessBusy(() => create(false)),
              )
            : fail(new Refused(result)),
      },
    })

  return <MessagePreview family="oneTime" onSubmit={forWhat === 'EDIT' ? update : create} />
}

export function PreviewRecurringBlast() {
  const { forWhat, data, previewParams } = useParams<'PreviewRecurringBlast'>()
  const submit = useSubmit('recurring')
  const action =
    forWhat === 'EDIT'
      ? { send: () => updateRecurringTextBlast(previewParams), done: strings.RecurringTextBlastUpdateSuccessfully }
      : { send: () => createRecurringTextBlast(previewParams), done: strings.RecurringTextBlastCreateSuccessfully }
  const testFields = { officeId: previewParams.officeId, textBlast: data.textBlast?.officeId ?? '' }

  return <MessagePreview family="recurring" onSubmit={() => submit(action)} testFields={testFields} />
}

type MessageProps = {
  family: 'oneTime' | 'recurring'
  onSubmit: () => unknown
  testFields?: Pick<PreviewTestSendRequest, 'officeId' | 'textBlast'>
}

/** The preview of a one-time or recurring blast, which has a single message */
function MessagePreview({ family, onSubmit, testFields }: MessageProps) {
  const { data, images = [], warning } = useParams<'PreviewBlast'>()
  const accountTags = useAllTags(ownAccount)
  const blast = data.textBlast ?? {}
  const formatTime = (date?: string | null, time?: string | null) => {
    const day = readDay(date)
    return joinWords(day ? dayjs(day).format('MM/DD/YYYY') : date, time, blast.timeZone)
  }

  return (
    <Preview
      family={family}
      warning={warning}
      button={isOn(blast.now) ? strings.Send : strings.Schedule}
      onSubmit={onSubmit}
      cards={data.textBlastPreviewList ?? []}
      addressOf={({ customerName, office }) => ({ to: customerName, from: office?.name })}
      card={({ message }) => (
        <Bubble>
          {family === 'oneTime' ? <LinkedText text={message ?? ''} /> : <Text>{message}</Text>}
          <SelectMedia media={images} clientIds={ofClients().clientIds} />
        </Bubble>
      )}
      testMessage={(card) => ({
        messageBody: card?.message ?? '',
        mediaFileIds: blast.mediaFieldIds ?? '',
        ...testFields,
      })}
      schedule={
        <>
          <Fact label={strings.StartTime}>{formatTime(blast.startDate, blast.startTime)}</Fact>
          <Fact label={strings.EndTime}>
            {formatTime(blast.endDate || (family === 'oneTime' ? blast.startDate : ''), blast.endTime)}
          </Fact>
        </>
      }
      totals={data}
      tags={blast.tagDetails ?? []}
      suppressTags={tagsWith(splitIds(blast.suppressTags), accountTags.data ?? [])}
      price={{ label: strings.Charges, text: chargesOf(data) }}
    />
  )
}

export function PreviewDripCampaign() {
  const { forWhat, data, previewParams } = useParams<'PreviewDripCampaign'>()
  const submit = useSubmit('drip')
  const [ticked, setTicked] = useState<{ card: number; step: number }>()
  const cards = data.campaignPreviews ?? []
  const isEdit = forWhat === 'EDIT'
  const done = isEdit ? strings.DripCampaignUpdateSuccessfully : strings.DripCampaignCreateSuccessfully

  return (
    <Preview
      family="drip"
      button={isEdit ? strings.Update : strings.Save}
      onSubmit={() => submit({ send: () => saveDripCampaign(previewParams), done })}
      cards={cards}
      addressOf={(card) => ({ to: card.customerName, from: joinWords(card.managerFirstName, card.managerLastName) })}
      card={({ messagesDetails }, card) => (
        <>
          {messagesDetails?.map(({ message, mediaFileUrl }, step) => (
            <Fragment key={step}>
              <CheckBox
                label={`${strings.Message} #${step + 1}`}
                checked={ticked?.card === card && ticked.step === step}
                onChange={() => setTicked({ card, step })}
              />
              <Bubble>
                <Text>{message}</Text>
                <FileTiles urls={mediaFileUrl?.flatMap((file) => file.mediaFileUrl || []) ?? []} />
              </Bubble>
            </Fragment>
          ))}
        </>
      )}
      testMessage={() =>
        ticked && {
          messageBody: cards[ticked.card]?.messagesDetails?.[ticked.step]?.message ?? '',
          // The server's preview has the URLs of a step's files. Their ids are only in the request.
          mediaFileIds: previewParams.messagesDetails[ticked.step]?.mediaFileIds ?? '',
          officeId: previewParams.campaignDetails.sendFromOffice ?? '',
        }
      }
      totals={data}
      tags={data.customerTagDetails ?? []}
      suppressTags={data.suppressTagDetails ?? []}
      price={{ label: strings.EstimatedCost, text: estimateOf(data) }}
    />
  )
}

/** The server sends a charge as a negative amount, which may include fractions of a cent. */
function chargesOf({ textBlast }: BlastPreview) {
  const dollars = Math.abs(Number(textBlast?.payment?.amount))
  if (dollars) return `$${dollars}`
  return Number(textBlast?.usedCredit) ? `${textBlast?.usedCredit} ${strings.Credits}` : ''
}

function estimateOf({ usedCredit, estimatedCost, textBlast }: DripPreview) {
  const inDollars = Number(textBlast?.payment?.amount) ? ` + ${money(Math.abs(Number(estimatedCost)))}` : ''
  return `${usedCredit || 0} ${strings.Credits}${inDollars} (To be charged daily based on usage)`
}
