import { useContext } from 'react'
import { strings } from '@/app/strings'
import { color } from '@/app/theme'
import { Text } from '@/app/widgets/Text'
import { ReadOnly } from '@/frames/form'

/** Explains the stars beside a form's required fields. Not shown in read-only forms. */
export function RequiredNote({ more }: { more?: string }) {
  if (useContext(ReadOnly)) return null
  return (
    <Text as="preview" style={{ color: color.redStrong }}>
      * {strings.RequiredFields}
      {more && ` | ${more}`}
    </Text>
  )
}
