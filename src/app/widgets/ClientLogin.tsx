import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { strings } from '@/app/strings'
import { color, space } from '@/app/theme'
import type { SupportClient } from '@/services/records'
import { CHIP_HEIGHT } from './Chip'
import { ClientList, clientsWith, SelectedTag } from './Clients'
import { SearchBar } from './Fields'
import { TwoButtonSheet } from './Overlay'
import { Text } from './Text'

type Props = {
  /** An additional title, if the sheet needs an explanation */
  title?: string
  clients: SupportClient[]
  onPressSubmit: (client: SupportClient) => void
  onPressClose: () => void
}

/** A sheet in which a support user picks one client. */
export function ClientLogin({ title, clients, onPressSubmit, onPressClose }: Props) {
  const [search, setSearch] = useState('')
  const [picked, setPicked] = useState<SupportClient>()
  const shown = clientsWith(search, clients)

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
          {picked ? (
            <SelectedTag client={picked} onDelete={() => setPicked(undefined)} />
          ) : (
            <Text as="preview" style={styles.hint}>
              {strings.PleaseSelectClient}
            </Text>
          )}
        </View>
      </View>
      <ClientList of="radio" clients={shown} selection={picked ? [picked] : []} onPress={setPicked} />
    </TwoButtonSheet>
  )
}

const styles = StyleSheet.create({
  heading: { textAlign: 'center', color: color.gray },
  search: { paddingHorizontal: space.l, paddingVertical: space.s, gap: space.m },
  // The area keeps its height without a chip, so that the rows below don't move under the finger.
  picked: { height: CHIP_HEIGHT, flexDirection: 'row', alignItems: 'center' },
  hint: { color: color.hint },
})
