import { useState } from 'react'
import { StyleSheet } from 'react-native'
import { strings } from '@/app/strings'
import { color, space } from '@/app/theme'
import { isSameId, mayBeSameId } from '@/app/values'
import { useIsTight } from '@/app/widgets/AboveKeyboard'
import { AppIcon } from '@/app/widgets/AppIcon'
import { SingleOptionsView } from '@/app/widgets/ChoiceDialog'
import { Text } from '@/app/widgets/Text'
import { Touchable } from '@/app/widgets/Touchable'
import { useOfficesOf } from '@/calls/lists'
import type { ConversationId, Id, Office } from '@/services/records'
import type { ChatRecord } from './useHistory'

/** Loads the offices of one client, or of all selected clients, and stores which one the user chooses. */
export function useOfficeChoice(of: Pick<ConversationId, 'clientId'>) {
  const { data: offices, isError, refetch } = useOfficesOf(of)
  const [chosen, choose] = useState<Office>()
  return { offices, isPending: !offices && !isError, isError, refetch, chosen, choose }
}

export type OfficeChoice = ReturnType<typeof useOfficeChoice>

/**
 * Returns the office that sends the next text: the one that the user has chosen, or else the last one that was used in
 * this chat (`lastUsed` is from its newest message). That must be an office of the chat's client; if not, the client's
 * first office is used.
 */
export function sendingOffice({ offices, chosen }: OfficeChoice, chat?: ChatRecord, lastUsed?: Id | null) {
  if (chosen) return chosen.officeId
  const used = [lastUsed, chat?.officeId].flatMap((id) => id || [])
  if (!offices) return used[0]
  const own = offices.filter(({ clientId }) => mayBeSameId(clientId, chat?.clientId))
  return used.find((id) => own.some(({ officeId }) => isSameId(officeId, id))) ?? own[0]?.officeId
}

/**
 * Whether `sendingOffice` needs the chat's history to return the right office. Rows of the conversation list have the
 * office of their newest message. Other records may have no office, or only a likely one.
 */
export const needsLastUsed = ({ offices, chosen }: OfficeChoice, { messageId, officeId }: ChatRecord) =>
  !chosen && offices?.length !== 1 && !(messageId && officeId)

const nameOf = (office?: Office) => office?.officeName || office?.officePhoneNumber || strings.SelectOffice

/** Shows which office sends the texts, and lets the user choose another. Hidden if there is only one. */
export function OfficeRow({
  choice: { offices, isError, refetch },
  officeId,
  onChoose,
}: {
  choice: OfficeChoice
  officeId?: Id
  onChoose: (office: Office) => void
}) {
  const [isChoosing, setChoosing] = useState(false)
  const isTight = useIsTight()
  const row = [styles.office, isTight && styles.tight]
  if (!offices && isError) {
    return (
      <Touchable onPress={() => void refetch()} style={row}>
        <AppIcon name="exclamation-triangle" size={14} />
        <Text as="preview" numberOfLines={1} style={styles.name}>
          Offices couldn’t be loaded
        </Text>
        <Text as="label" style={{ color: color.blueText }}>
          {strings.TryAgain}
        </Text>
      </Touchable>
    )
  }
  if (!offices || offices.length < 2) return null
  const office = offices.find((each) => isSameId(each.officeId, officeId))
  const close = () => setChoosing(false)
  return (
    <>
      <Touchable
        accessibilityLabel={`${strings.SelectOffice}, ${nameOf(office)}`}
        onPress={() => setChoosing(true)}
        style={row}
      >
        <AppIcon name="building" size={14} />
        <Text as="name" numberOfLines={isTight ? 1 : undefined} style={styles.name}>
          {nameOf(office)}
        </Text>
        <AppIcon name="caret-down" size={14} />
      </Touchable>
      {isChoosing && (
        <SingleOptionsView
          title={strings.SelectOffice}
          options={offices}
          labelOf={nameOf}
          chosen={office}
          onSubmit={(chosen) => {
            onChoose(chosen)
            close()
          }}
          onClose={close}
        />
      )}
    </>
  )
}

const styles = StyleSheet.create({
  office: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    paddingHorizontal: space.l,
    borderBottomWidth: 1,
    borderBottomColor: color.hairline,
  },
  tight: { minHeight: 32, flexGrow: 1, flexBasis: 130 },
  name: { flexShrink: 1 },
})
