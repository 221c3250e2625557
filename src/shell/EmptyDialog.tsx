import { StyleSheet, View } from 'react-native'
import { useParams } from '@/app/navigation/routes'
import { strings } from '@/app/strings'
import { color } from '@/app/theme'
import { ContainerComponent, TopNavigationBar } from '@/app/widgets/Frame'
import { Text } from '@/app/widgets/Text'

/** The first screen of a detail pane, visible while nothing is open in it */
export function EmptyDialog() {
  const message = useParams<'EmptyDialog'>()?.message
  return (
    <ContainerComponent>
      <TopNavigationBar />
      <View style={styles.pane}>
        <Text style={styles.message}>{message ? strings[message] : 'Nothing Selected'}</Text>
      </View>
    </ContainerComponent>
  )
}

const styles = StyleSheet.create({
  pane: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: color.themeLightGray },
  message: { color: color.gray },
})
