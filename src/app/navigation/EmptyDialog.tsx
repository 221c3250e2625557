import { StyleSheet, View } from 'react-native'
import { strings } from '../strings'
import { color } from '../theme'
import { ContainerComponent, TopNavigationBar } from '../widgets/Frame'
import { Text } from '../widgets/Text'
import { useParams } from './routes'

/** A detail pane before anything is open in it. */
export function EmptyDialog() {
  const message = useParams<'EmptyDialog'>()?.message
  return (
    <ContainerComponent>
      <TopNavigationBar />
      <View style={styles.pane}>
        <Text style={styles.message}>{message && strings[message]}</Text>
      </View>
    </ContainerComponent>
  )
}

const styles = StyleSheet.create({
  pane: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: color.themeLightGray },
  message: { color: color.gray },
})
