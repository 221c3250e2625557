import { color } from '@/app/theme'
import { Text } from '@/app/widgets/Text'
import type { SegmentCount } from './smsCounter'

/** "(73/160)", or in red how many segments a text takes. */
export const SegmentLabel = ({ count: { messages, length, per_message } }: { count: SegmentCount }) => (
  <Text as="label" style={{ textAlign: 'right', color: messages > 1 ? color.redStrong : color.blueText }}>
    {messages > 1 && `${messages} Segments `}({length}/{per_message})
  </Text>
)
