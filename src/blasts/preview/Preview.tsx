import { useState, type ReactElement, type ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { useGo } from '@/app/navigation/go'
import { strings } from '@/app/strings'
import { color, space } from '@/app/theme'
import { Button } from '@/app/widgets/Buttons'
import { FormBody } from '@/app/widgets/Form'
import { BackButton, ContainerComponent, TopNavigationBar } from '@/app/widgets/Frame'
import { TwoColumns } from '@/app/widgets/Layout'
import { Pager } from '@/app/widgets/Pager'
import { Text } from '@/app/widgets/Text'
import { Fact, TagFact } from '@/blasts/Facts'
import type { Family } from '@/blasts/families'
import { blastsChanged, tagNameIn } from '@/blasts/queries'
import { unlessBusy } from '@/calls/runCall'
import { SenderAndRecipient, SendPreview } from '@/composer/SendPreview'
import { perform, type ServerAction } from '@/frames/perform'
import type { BlastPreview } from '@/services/blastRecords'
import type { CustomerTag } from '@/services/records'
import type { PreviewTestSendRequest } from '@/services/testSend'

/** Submits the previewed blast. If the server accepts it, the preview and the editor close. */
export function useSubmit(family: Family) {
  const { leave } = useGo()
  return async (action: ServerAction) => {
    if (!(await perform(action))) return
    leave({ withEditor: true })
    void blastsChanged(family)
  }
}

type Props<Card> = {
  family: Family
  warning?: string
  button: string
  onSubmit: () => unknown
  /** One for each recipient */
  cards: readonly Card[]
  addressOf: (card: Card) => { to?: string | null; from?: string | null }
  card: (card: Card, index: number) => ReactElement
  /** The message that "Send Preview" sends while `card` is in view */
  testMessage: (card?: Card) => Omit<PreviewTestSendRequest, 'customerNumber'> | undefined
  schedule?: ReactNode
  totals: Pick<BlastPreview, 'totalContactCount' | 'uniqueContactsCount'>
  tags: readonly CustomerTag[]
  suppressTags: readonly CustomerTag[]
  price: { label: string; text: string }
}

/** Shows a blast before it is sent: each customer's message, the number of recipients, the schedule and the cost. */
export function Preview<Card>({ family, cards, totals, price, ...props }: Props<Card>) {
  const [page, setPage] = useState(0)
  const inView = cards[page]

  const withNames = (tags: readonly CustomerTag[]) => tags.map((tag) => ({ ...tag, tagName: tagNameIn(family, tag) }))

  return (
    <ContainerComponent>
      <TopNavigationBar
        title={strings.Preview}
        left={<BackButton />}
        right={<Button title={props.button} onPress={unlessBusy(props.onSubmit)} />}
      />
      <FormBody>
        {props.warning && <Text as="name">{props.warning}</Text>}
        <SenderAndRecipient {...(inView && props.addressOf(inView))} />
        {cards.length === 0 ? (
          <Text style={styles.label}>No contact would get this text.</Text>
        ) : (
          <View style={styles.slider}>
            <Pager
              isInline
              pages={cards}
              current={page}
              onChange={setPage}
              page={(card, index) => <View style={styles.card}>{props.card(card, index)}</View>}
            />
          </View>
        )}
        <SendPreview
          message={props.testMessage(inView)}
          accepts={(number) => number.trim() !== ''}
          label={strings.SendPreview}
        />
        {props.schedule}
        <TwoColumns>
          <Fact label={strings.TotalContacts}>{totals.totalContactCount}</Fact>
          <Fact label={strings.UniqueContacts}>{totals.uniqueContactsCount}</Fact>
        </TwoColumns>
        <TagFact label={strings.SendTo} tags={withNames(props.tags)} />
        <TagFact label={strings.Suppress} tags={withNames(props.suppressTags)} />
        <Fact label={price.label}>{price.text}</Fact>
      </FormBody>
    </ContainerComponent>
  )
}

const styles = StyleSheet.create({
  label: { color: color.gray },
  slider: { marginHorizontal: -space.xl },
  card: { gap: space.s, paddingHorizontal: space.xl },
})
