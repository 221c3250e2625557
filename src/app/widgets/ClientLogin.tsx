import { FlashList } from '@shopify/flash-list'
import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { strings } from '@/app/strings'
import { color, radius, space } from '@/app/theme'
import { joinWords } from '@/app/values'
import type { Id, SupportClient } from '@/services/records'
import { Avatar } from './Avatar'
import { Mark } from './Buttons'
import { SearchBar } from './Fields'
import { IconButton } from './IconButton'
import { TwoButtonSheet } from './Overlay'
import { Text } from './Text'
import { Touchable } from './Touchable'

/** Those whose name, company or id holds the text, in any case. */
export function clientsWith(sought: string, clients: SupportClient[]) {
  const text = sought.toUpperCase()
  if (!text.trim()) return clients
  return clients.filter(({ clientId, clientName, clientCompany }) =>
    [clientName, clientCompany, String(clientId)].some((field) => field?.toUpperCase().includes(text)),
  )
}

/** A client without a name goes by its company, or by its number. */
export const nameOfClient = ({ clientId, clientName, clientCompany }: SupportClient) =>
  clientName || clientCompany || String(clientId)

type Props = {
  /** Above the heading, where the sheet needs explaining */
  title?: string
  clients: SupportClient[]
  onPressSubmit: (client: SupportClient) => void
  onPressClose: () => void
}

/** Picks one client account out of those that the user may act for. */
export function ClientLogin({ title, clients, onPressSubmit, onPressClose }: Props) {
  const [search, setSearch] = useState('')
  const [pickedId, setPickedId] = useState<Id>()
  const shown = clientsWith(search, clients)
  const picked = clients.find(({ clientId }) => clientId === pickedId)

  return (
    <TwoButtonSheet
      title={title ?? strings.SelectClient}
      cancel={{ title: strings.Cancel, onPress: onPressClose }}
      submit={{
        title: strings.Submit,
        disabled: !picked || !shown.includes(picked),
        onPress: () => picked && onPressSubmit(picked),
      }}
    >
      <View style={styles.search}>
        {title && <Text style={styles.heading}>{strings.SelectClient}</Text>}
        <SearchBar value={search} onChange={setSearch} placeholder={strings.SearchClient} />
        <View style={styles.picked}>
          {picked && <SelectedTag name={nameOfClient(picked)} onDelete={() => setPickedId(undefined)} />}
        </View>
      </View>
      <FlashList
        data={shown}
        extraData={pickedId}
        keyExtractor={({ clientId }) => String(clientId)}
        keyboardShouldPersistTaps="handled"
        renderItem={({ item }) => (
          <ClientView client={item} isSelect={item === picked} onPress={() => setPickedId(item.clientId)} />
        )}
      />
    </TwoButtonSheet>
  )
}

type ClientProps = { client: SupportClient; isSelect: boolean; onPress: () => void }

/** A client account in a list to choose from. */
export const ClientView = ({ client, isSelect, onPress }: ClientProps) => {
  const { clientId, clientName, clientCompany } = client
  const name = joinWords(clientName, `(${clientId})`)
  return (
    <Touchable
      accessibilityRole="radio"
      aria-checked={isSelect}
      accessibilityLabel={[name, clientCompany].filter(Boolean).join(', ')}
      onPress={onPress}
      style={styles.client}
    >
      <Mark of="radio" checked={isSelect} size={20} />
      <Avatar name={clientName} />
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

/** What was chosen, as a chip whose cross takes it back. */
export const SelectedTag = ({ name, onDelete }: { name: string; onDelete: () => void }) => (
  <View style={styles.chip}>
    <Text as="label" numberOfLines={1} style={styles.chipName}>
      {name}
    </Text>
    <IconButton
      icon="times-circle"
      label={`Remove ${name}`}
      size={18}
      color={color.white}
      onPress={onDelete}
      style={styles.remove}
    />
  </View>
)

const styles = StyleSheet.create({
  heading: { textAlign: 'center', color: color.gray },
  search: { padding: space.l, paddingTop: space.s, paddingBottom: space.s, gap: space.m },
  // As high without a chip, so that the rows stay under the finger.
  picked: { height: 32 },
  client: {
    height: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingHorizontal: space.l,
    borderBottomWidth: 1,
    borderBottomColor: color.hairline,
  },
  names: { flex: 1 },
  chip: {
    alignSelf: 'flex-start',
    maxWidth: '100%',
    height: 32,
    flexDirection: 'row',
    alignItems: 'center',
    paddingLeft: space.m,
    borderRadius: radius.pill,
    backgroundColor: color.blueFill,
  },
  chipName: { flexShrink: 1, color: color.white },
  remove: { marginVertical: -6 },
})
