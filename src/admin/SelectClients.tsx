import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { shallowEqual } from 'react-redux'
import { restart, rootRef } from '@/app/navigation/go'
import { confirmClosing, useUnsaved } from '@/app/navigation/unsaved'
import { useStore } from '@/app/store'
import { strings } from '@/app/strings'
import { color, size, space } from '@/app/theme'
import { showProblem } from '@/app/toast'
import { isSameId, splitIds } from '@/app/values'
import { Button, ImageTextButton } from '@/app/widgets/Buttons'
import { ClientList, clientsWith, SelectedClientTag } from '@/app/widgets/Clients'
import { SearchBar } from '@/app/widgets/Fields'
import { CancelButton, ContainerComponent, TopNavigationBar } from '@/app/widgets/Frame'
import { Text } from '@/app/widgets/Text'
import { busy, runCall } from '@/calls/runCall'
import { supportClientSelection } from '@/services/auth'
import type { SupportClient } from '@/services/records'

const DISCARD_QUESTION = {
  title: 'Change clients?',
  message: 'What you have entered on another screen isn’t saved yet.',
}

/** Lets a support user choose the client accounts to work for. Nothing changes before "Submit". */
export function SelectClients() {
  const { clients, selClient } = useStore('clients', 'selClient')
  const { bottom } = useSafeAreaInsets()
  const [search, setSearch] = useState('')
  const [initial] = useState(() =>
    splitIds(selClient).flatMap((id) => clients.find(({ clientId }) => isSameId(clientId, id)) ?? []),
  )
  const [selection, setSelection] = useState(initial)
  useUnsaved(() => !shallowEqual(selection, initial))
  const shown = clientsWith(search, clients)
  const isSelected = (client: SupportClient) => selection.includes(client)

  const select = (more: SupportClient[]) => setSelection((old) => [...new Set([...old, ...more])])
  const deselect = (fewer: SupportClient[]) => setSelection((old) => old.filter((client) => !fewer.includes(client)))

  const onPressSubmit = () => {
    if (selection.length === 0) return showProblem(strings.PleaseSelectAtleastOneClient)
    if (busy.get() > 0) return
    const clientIds = selection.map(({ clientId }) => clientId).join(',')
    const change = () => void runCall(supportClientSelection(clientIds), () => restart('Splash'))
    const otherScreens = rootRef.getRootState()?.routes.slice(0, -1)
    confirmClosing(otherScreens, change, DISCARD_QUESTION)
  }

  return (
    <ContainerComponent>
      <TopNavigationBar
        title={strings.SelectClient}
        left={<CancelButton />}
        right={<Button title={strings.Submit} onPress={onPressSubmit} />}
      />
      <View style={[styles.body, { paddingBottom: bottom }]}>
        <View style={styles.choice}>
          <SearchBar value={search} onChange={setSearch} placeholder={strings.SearchClient} />
          <Text as="label">
            {strings.SelectClient}
            {selection.length > 0 && ` (${selection.length} Selected)`}
          </Text>
          <SelectedClientTag clients={selection} onDelete={(client) => deselect([client])} />
        </View>
        <View style={styles.all}>
          {selection.length < clients.length && (
            <ImageTextButton title={strings.SelectAll} onPress={() => select(shown)} />
          )}
          {selection.length > 0 && (
            <ImageTextButton title={strings.DeselectAll} onPress={() => deselect(shown)} style={styles.deselect} />
          )}
        </View>
        <ClientList
          of="checkbox"
          clients={shown}
          selection={selection}
          onPress={(client) => (isSelected(client) ? deselect : select)([client])}
        />
      </View>
    </ContainerComponent>
  )
}

const styles = StyleSheet.create({
  body: { flex: 1, width: '100%', maxWidth: size.formWidth, alignSelf: 'center' },
  choice: { paddingHorizontal: space.l, paddingTop: space.m, gap: space.m },
  all: {
    flexDirection: 'row',
    paddingHorizontal: space.l,
    borderBottomWidth: 1,
    borderBottomColor: color.hairline,
  },
  deselect: { marginLeft: 'auto' },
})
