import { StyleSheet } from 'react-native'
import { confirm } from '@/app/ask'
import { linksIn } from '@/app/links'
import { openLink } from '@/app/openLink'
import { strings } from '@/app/strings'
import { color } from '@/app/theme'
import { showToast } from '@/app/toast'
import { Text } from '@/app/widgets/Text'
import { copyText } from '@/platform/clipboard'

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
          onLongPress={() => void copyText(url).then(() => showToast(`URL ${strings.Copied}`))}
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
