import { strings } from '@/app/strings'
import { isSameId, splitIds, textOf } from '@/app/values'
import { choicesOf } from '@/app/widgets/choices'
import { SingleTag } from '@/app/widgets/Choosers'
import { useEditing, useEntryField, useFormPart } from '@/campaigns/editing'
import { useEngagementTypes } from '@/campaigns/queries'
import { engagementOf, rowsOf } from '@/campaigns/wire'

/** Chooses the engagement type of an entry. Types of other entries are disabled. Pressing the chosen type clears it. */
export function EngagementTypeChooser({ entry }: { entry: number }) {
  const types = useEngagementTypes()
  const [keys, setKeys] = useEntryField(entry, 'keys')
  const own = keys?.[0] ?? ''
  const typesOfRows = rowsOf(useEditing().record.messageDetails).map(engagementOf)
  const taken = splitIds(useFormPart(({ entries }) => entries.flatMap((each) => each.keys).join(',')))
  return (
    <SingleTag
      label="Engagement type"
      placeholder={strings.SelectAnOption}
      choices={choicesOf(types, ({ id, engagementType }) => ({
        id,
        title: engagementType,
        disabled: String(id) !== own && taken.includes(String(id)),
      }))}
      known={typesOfRows.map(({ id, engagementType }) => ({
        id: textOf(id),
        title: textOf(engagementType) || textOf(id),
      }))}
      value={own}
      onChange={(id) => setKeys(id === own ? [] : splitIds(id))}
    />
  )
}

/** The placeholders of the entry's engagement type, or of the first type if none is chosen. */
export function usePlaceholdersOfType(entry: number) {
  const { data: types } = useEngagementTypes()
  const [keys] = useEntryField(entry, 'keys')
  const type = types?.find(({ id }) => isSameId(id, keys?.[0])) ?? types?.[0]
  return Object.values(type?.engagementPlaceholders ?? {}).filter((token) => token !== null)
}
