import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { strings } from '@/app/strings'
import { color, space } from '@/app/theme'
import { isSameId } from '@/app/values'
import { BottomFlatButton, ImageTextButton } from '@/app/widgets/Buttons'
import type { QueryState, Choice } from '@/app/widgets/choices'
import { SingleTag } from '@/app/widgets/Choosers'
import { placeKey } from '@/app/widgets/doubleTap'
import { EditField } from '@/app/widgets/Fields'
import { Sheet } from '@/app/widgets/Sheet'
import { Text } from '@/app/widgets/Text'
import { providerChoices, serviceChoices } from '@/appointments/names'
import { useProviders, useServices } from '@/appointments/queries'
import { wireId } from '@/appointments/wireIds'
import { RowLine } from '@/frames/ListRow'
import type { ConfirmationTextOverride as Override } from '@/services/bookingSite'
import { Opener } from './Opener'
import { recordsIn, type Control, type Setting } from './setting'

export const overrides: Setting<Override[]> = {
  name: 'appointment_confirmation_text_overrides',
  label: strings.Overrides,
  control: ConfirmationOverridesModal,
  read: (stored) =>
    recordsIn<Override>(stored).map(({ provider_id, service_id, confirmation_text }) => ({
      provider_id,
      service_id,
      confirmation_text: confirmation_text ?? '',
    })),
  write: (list) => JSON.stringify(list),
}

const blank = { service: '', provider: '', text: '' }

const nameIn = ({ data }: QueryState<Choice[]>, id: Override['service_id']) =>
  data?.find((choice) => isSameId(choice.id, id))?.title ?? id

/**
 * Edits the confirmation texts that replace the general one for a certain service and provider. The sheet changes the
 * form directly, so it has no "Submit" button.
 */
function ConfirmationOverridesModal({ label, value, onChange }: Control<Override[]>) {
  const [isOpen, setOpen] = useState(false)
  const [draft, setDraft] = useState(blank)
  const providerList = useProviders()
  const serviceList = useServices()
  const [providers, services] = [providerChoices(providerList), serviceChoices(serviceList)]

  const add = () => {
    const override = {
      provider_id: wireId(draft.provider, providerList.data),
      service_id: wireId(draft.service, serviceList.data),
      confirmation_text: draft.text.trim(),
    }
    onChange([...value, override])
    setDraft(blank)
  }

  return (
    <>
      <Opener icon="cog" label={label} count={value.length} onPress={() => setOpen(true)} />
      <Sheet open={isOpen} title="Confirmation Text Overrides" onClosed={() => setOpen(false)}>
        {() => (
          <View style={styles.body}>
            <SingleTag
              label={strings.Service}
              placeholder={strings.SelectService}
              choices={services}
              value={draft.service}
              onChange={(service) => setDraft({ ...draft, service })}
            />
            <SingleTag
              label={strings.Provider}
              placeholder={strings.SelectProvider}
              choices={providers}
              value={draft.provider}
              onChange={(provider) => setDraft({ ...draft, provider })}
            />
            <EditField
              multiline
              placeholder="Text"
              value={draft.text}
              onChange={(text) => setDraft({ ...draft, text })}
            />
            <BottomFlatButton title={strings.AddOverride} disabled={Object.values(draft).includes('')} onPress={add} />
            {value.map((override, place) => (
              <View key={placeKey(value, place)} style={styles.override}>
                <View style={styles.lines}>
                  <RowLine label={strings.Service}>{nameIn(services, override.service_id)}</RowLine>
                  <RowLine label={strings.Provider}>{nameIn(providers, override.provider_id)}</RowLine>
                  <Text as="preview" style={styles.label}>
                    {strings.ConfirmationText}: <Text as="preview">{override.confirmation_text}</Text>
                  </Text>
                </View>
                <ImageTextButton
                  title={strings.Delete}
                  onPress={() => onChange(value.filter((each) => each !== override))}
                />
              </View>
            ))}
          </View>
        )}
      </Sheet>
    </>
  )
}

const styles = StyleSheet.create({
  body: { gap: space.m, paddingHorizontal: space.l },
  override: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    gap: space.m,
    borderTopWidth: 1,
    borderTopColor: color.hairline,
  },
  lines: { flex: 1, gap: space.xs, paddingTop: space.m },
  label: { color: color.gray },
})
