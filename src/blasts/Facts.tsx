import type { ReactNode } from 'react'
import { Labelled, NO_VALUE } from '@/app/widgets/Fields'
import { TagChips } from '@/app/widgets/Tags'
import { Text } from '@/app/widgets/Text'
import type { CustomerTag } from '@/services/records'

/** Labelled, read-only values for the preview and detail screens of blasts. */

export const Fact = ({ label, children }: { label: string; children: ReactNode }) => (
  <Labelled title={label}>
    <Text>{children || NO_VALUE}</Text>
  </Labelled>
)

/** Renders nothing, not even the label, if there are no tags. */
export const TagFact = ({ label, tags }: { label: string; tags: readonly CustomerTag[] }) =>
  tags.length > 0 && (
    <Labelled title={label}>
      <TagChips tags={tags} />
    </Labelled>
  )
