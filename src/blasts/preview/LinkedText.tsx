import { StyleSheet } from 'react-native'
import { confirm } from '@/app/ask'
import { copyAndTell } from '@/app/copyAndTell'
import { linksIn } from '@/app/links'
import { openLink } from '@/app/openLink'
import { strings } from '@/app/strings'
import { color } from '@/app/theme'
import { Text } from '@/app/widgets/Text'

/** A text whose links can be tried before customers get them. A long press copies one. */
export const LinkedText = ({ text }: { text: string }) => (
  <Text selectable>
    {linksIn(text).map(({ text: words, url }, place) =>
      url ? (
        <Text
          key={place}
          accessibilityRole="link"
          style={styles.link}
          onPress={() => confirm(url, { title: 'Open', run: () => void openLink(url) })}
          onLongPress={() => copyAndTell(url, `URL ${strings.Copied}`)}
        >
          {words}
        </Text>
      ) : (
        words
      ),
    )}
  </Text>
)

const styles = StyleSheet.create({ link: { color: color.blueText, textDecorationLine: 'underline' } })
