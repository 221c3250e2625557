import { color } from '@/app/theme'
import { Ring } from '@/app/widgets/Ring'
import { Text } from '@/app/widgets/Text'

/** A ring that fills as the text grows, around the number of characters that are left. */
export function CharactersLeft({ used, limit }: { used: number; limit: number }) {
  const isOver = used > limit
  return (
    <Ring
      share={used / limit}
      size={34}
      thickness={3}
      color={isOver ? color.redStrong : color.themeBlue}
      trackColor={color.hairline}
      label={`${limit - used} characters left`}
    >
      <Text as="smallStrong" style={{ color: isOver ? color.redStrong : color.blueText }}>
        {limit - used}
      </Text>
    </Ring>
  )
}
