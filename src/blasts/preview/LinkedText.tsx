import { StyleSheet } from 'react-native'
import { confirm } from '@/app/ask'
import { copyWithToast } from '@/app/copyWithToast'
import { linksIn } from '@/app/links'
import { openLink } from '@/app/openLink'
import { strings } from '@/app/strings'
import { color } from '@/app/theme'
import { Text } from '@/app/widgets/Text'

/** A message whose links the user can open before customers get them. A long press copies the URL. */
export const LinkedText = ({ text }: { text: string }) => (
  <Text selectable>
    {linksIn(text).map(({ text: part, url }, index) =>
      url ? (
        <Text
          key={index}
          accessibilityRole="link"
          style={styles.link}
          onPress={() => confirm(url, { title: 'Open', run: () => void openLink(url) })}
          onLongPress={() => copyWithToast(url, `URL ${strings.Copied}`)}
        >
          {part}
        </Text>
      ) : (
        part
      ),
    )}
  </Text>
)

const styles = StyleSheet.create({ link: { color: color.blueText, textDecorationLine: 'underline' } })
