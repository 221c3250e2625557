import { StyleSheet } from 'react-native'
import { strings } from '@/app/strings'
import { color, space } from '@/app/theme'
import { Sheet } from '@/app/widgets/Sheet'
import { Text } from '@/app/widgets/Text'
import { Touchable } from '@/app/widgets/Touchable'
import { usePlaceholders } from '@/calls/content'
import { SheetList } from './SheetList'

type Props = {
  open: boolean
  onClosed: () => void
  onSelect: (placeholder: string) => void
  /** The tokens to choose from. Default: those of the account. */
  placeholders?: readonly string[]
}

/** The icon of the button that opens the sheet */
export const placeholderIcon = { icon: { material: 'dynamic-form' }, size: 24 } as const

/** A sheet with tokens such as the recipient's name, which the server replaces in each message. */
export function Placeholders({ open, onClosed, onSelect, placeholders }: Props) {
  const accountPlaceholders = usePlaceholders({ enabled: !placeholders })

  return (
    <Sheet open={open} title={strings.InsertDynamicText} onClosed={onClosed}>
      {(_close, choose) => (
        <SheetList
          list={placeholders ? { data: placeholders } : accountPlaceholders}
          empty={{ ...placeholderIcon, title: 'Nothing to insert' }}
        >
          {(tokens) =>
            tokens.map((token) => (
              <Touchable key={token} onPress={() => choose(() => onSelect(token))} style={styles.row}>
                <Text as="name" numberOfLines={1} style={styles.token}>
                  {token}
                </Text>
              </Touchable>
            ))
          }
        </SheetList>
      )}
    </Sheet>
  )
}

const styles = StyleSheet.create({
  row: { minHeight: 44, justifyContent: 'center', paddingHorizontal: space.xxl },
  token: { color: color.gray },
})
