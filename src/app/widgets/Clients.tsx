import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native'
import { color, space } from '@/app/theme'
import { joinWords } from '@/app/values'
import type { SupportClient } from '@/services/records'
import { dismissOnDrag } from './AboveKeyboard'
import { Avatar } from './Avatar'
import { CheckMark } from './Buttons'
import { Chip, CHIP_HEIGHT } from './Chip'
import { LongList } from './LongList'
import { Text } from './Text'
import { Touchable } from './Touchable'

/** Finds the clients whose name, company or id contains the text, in upper or lower case. */
export function clientsWith(searchText: string, clients: SupportClient[]) {
  const text = searchText.toUpperCase()
  if (!text.trim()) return clients
  return clients.filter(({ clientId, clientName, clientCompany }) =>
    [clientName, clientCompany, String(clientId)].some((field) => field?.toUpperCase().includes(text)),
  )
}

/** Returns the client's name, or else the company or the id. */
const nameOfClient = ({ clientId, clientName, clientCompany }: SupportClient) =>
  clientName || clientCompany || String(clientId)

type ListProps = {
  /** Whether the user can choose one client or several */
  of: 'radio' | 'checkbox'
  clients: SupportClient[]
  selection: SupportClient[]
  onPress: (client: SupportClient) => void
}

/** A list from which the user chooses clients. */
export const ClientList = ({ of, clients, selection, onPress }: ListProps) => (
  <LongList
    data={clients}
    extraData={selection}
    keyExtractor={({ clientId }) => String(clientId)}
    keyboardShouldPersistTaps="handled"
    keyboardDismissMode={dismissOnDrag}
    renderItem={({ item }) => (
      <ClientView of={of} client={item} isSelect={selection.includes(item)} onPress={() => onPress(item)} />
    )}
    ListEmptyComponent={<Text style={styles.none}>No clients found</Text>}
  />
)

type RowProps = Pick<ListProps, 'of'> & { client: SupportClient; isSelect: boolean; onPress: () => void }

function ClientView({ of, client, isSelect, onPress }: RowProps) {
  const { clientId, clientName, clientCompany } = client
  const name = joinWords(clientName, `(${clientId})`)
  return (
    <Touchable
      accessibilityRole={of}
      aria-checked={isSelect}
      accessibilityLabel={[name, clientCompany].filter(Boolean).join(', ')}
      onPress={onPress}
      style={styles.client}
    >
      <CheckMark of={of} checked={isSelect} size={20} />
      <Avatar name={clientName} phone={String(clientId)} />
      <View style={styles.names}>
        <Text as="name" numberOfLines={1}>
          {name}
        </Text>
        <Text as="preview" numberOfLines={1} style={{ color: color.gray }}>
          {clientCompany}
        </Text>
      </View>
    </Touchable>
  )
}

type ChipProps = { client: SupportClient; onDelete: (client: SupportClient) => void }

/** A chip with the name of a chosen client and a button that removes it. */
export const SelectedTag = ({ client, onDelete }: ChipProps) => (
  <Chip label={nameOfClient(client)} onRemove={() => onDelete(client)} />
)

/** The chips of all chosen clients. They scroll if there are many, so that the list below keeps its space. */
export function SelectedClientTag({ clients, onDelete }: { clients: SupportClient[] } & Pick<ChipProps, 'onDelete'>) {
  const { height } = useWindowDimensions()
  return (
    <ScrollView
      style={[styles.chipArea, { maxHeight: height / 6 }]}
      contentContainerStyle={styles.chips}
      keyboardShouldPersistTaps="handled"
    >
      {clients.map((client) => (
        <SelectedTag key={client.clientId} client={client} onDelete={onDelete} />
      ))}
    </ScrollView>
  )
}

const styles = StyleSheet.create({
  none: { padding: space.xl, textAlign: 'center', color: color.gray },
  client: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingLeft: space.l,
  },
  names: {
    flex: 1,
    minHeight: 64,
    justifyContent: 'center',
    gap: 2,
    paddingRight: space.l,
    borderBottomWidth: 1,
    borderBottomColor: color.hairline,
  },
  // The area keeps its height without chips, so that the rows below don't move under the finger.
  chipArea: { flexGrow: 0, minHeight: CHIP_HEIGHT },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s },
})
