import { useContext } from 'react'
import { ReadOnly } from '@/app/frames/form'
import { strings } from '@/app/strings'
import { color } from '@/app/theme'
import { Text } from '@/app/widgets/Text'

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
