import { color } from '@/app/theme'
import { Text } from '@/app/widgets/Text'
import type { SegmentCount } from './smsCounter'

/** Shows a text's length, such as "(73/160)". If it takes several segments, shows their number too, in red. */
export const SegmentLabel = ({ count: { messages, length, per_message } }: { count: SegmentCount }) => (
  <Text as="label" style={{ textAlign: 'right', color: messages > 1 ? color.redStrong : color.blueText }}>
    {messages > 1 && `${messages} Segments `}({length}/{per_message})
  </Text>
)
