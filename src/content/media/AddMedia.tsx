import { useState } from 'react'
import { Keyboard, StyleSheet, View } from 'react-native'
import { useGo } from '@/app/navigation/go'
import { useParams } from '@/app/navigation/routes'
import { useStore } from '@/app/store'
import { strings } from '@/app/strings'
import { color, radius, space } from '@/app/theme'
import { AppIcon } from '@/app/widgets/AppIcon'
import { IconButton } from '@/app/widgets/IconButton'
import { Options } from '@/app/widgets/Options'
import { Text } from '@/app/widgets/Text'
import { Touchable } from '@/app/widgets/Touchable'
import { addToLibrary, mediaLibraryChanged } from '@/calls/content'
import { fileOptionRows, SELECT_OPTIONS } from '@/composer/fileOptions'
import { FileTile } from '@/composer/FileTile'
import { Editor, type Mode } from '@/frames/Editor'
import { useField, useForm, type Form } from '@/frames/form'
import { InputField } from '@/frames/FormFields'
import { deleteFile, type LocalFile } from '@/platform/files'
import { updateMediaFileList, type MediaFile, type MediaUploadRequest } from '@/services/mediaLibrary'
import type { ServiceResult } from '@/services/send'
import { copyOf, libraryRights } from './libraryFile'

/** `file` is a file from the device, or the URL of the stored file, or '' if there is none. */
type Values = { file: LocalFile | string; fileDisplayName: string; description: string }

const toValues = (data?: MediaFile): Values => ({
  file: data?.url ?? '',
  fileDisplayName: data?.displayFileName ?? '',
  description: data?.description ?? '',
})

const saveBy =
  (send: (request: MediaUploadRequest) => Promise<ServiceResult>) =>
  async ({ file, ...texts }: Values) => {
    if (typeof file !== 'string') return send({ file, ...texts })
    const copy = await copyOf(file)
    return send({ file: copy, ...texts }).finally(() => deleteFile(copy))
  }

const adding: Mode<Values> = { title: strings.AddMedia, save: saveBy(addToLibrary) }

const editing = ({ mediaFileId }: MediaFile): Mode<Values> => ({
  title: strings.Edit,
  button: strings.Update,
  save: saveBy((request) => updateMediaFileList({ ...request, mediaFileId })),
})

const isComplete = ({ file, fileDisplayName }: Values) => file !== '' && fileDisplayName.trim() !== ''

/** Adds a file to the library, shows one, or edits its name and description and replaces its content. */
export function AddMedia() {
  const { forWhat, data } = useParams<'AddMedia'>()
  const { open } = useGo()
  const { mayChange } = libraryRights(useStore('user').user)
  const form = useForm(() => toValues(data))
  const mode = !data
    ? adding
    : forWhat === 'EDIT'
      ? editing(data)
      : { title: strings.MediaDetail, edit: mayChange ? () => open('AddMedia', { forWhat: 'EDIT', data }) : undefined }

  return (
    <Editor
      form={form}
      mode={mode}
      canSave={forWhat === 'VIEW' ? undefined : isComplete}
      onSaved={data && mediaLibraryChanged}
    >
      <FileBox form={form} />
      <InputField form={form} name="fileDisplayName" label={strings.Name} star />
      <InputField
        form={form}
        name="description"
        label={`${strings.Description} (${strings.Optional})`}
        placeholder={strings.Description}
      />
    </Editor>
  )
}

const SIDE = 180

function FileBox({ form }: { form: Form<Values> }) {
  const { value: file, disabled } = useField(form, 'file')
  const [isChoosing, setChoosing] = useState(false)
  const options = fileOptionRows(['takePhoto', ...SELECT_OPTIONS], (picked) =>
    form.set({ file: picked, fileDisplayName: picked.name }),
  )

  const onPress = () => {
    Keyboard.dismiss()
    setChoosing(true)
  }

  const tile = (
    <FileTile size={SIDE} {...(typeof file === 'string' ? { url: file } : { url: file.path, name: file.name })} />
  )
  if (disabled) return <View style={styles.box}>{tile}</View>

  return (
    <View style={styles.box}>
      <Touchable accessibilityLabel={strings.SelectMedia} onPress={onPress} pressed={styles.pressed}>
        {file ? (
          tile
        ) : (
          <View style={styles.empty}>
            <AppIcon name="cloud-upload-alt" size={36} color={color.themeBlue} />
            <Text as="label" style={styles.invitation}>
              {strings.SelectMedia}
            </Text>
          </View>
        )}
      </Touchable>
      {file !== '' && (
        <View style={styles.remove}>
          <View style={styles.disc} />
          <IconButton
            icon="times-circle"
            label="Remove File"
            size={24}
            color={color.themeBlue}
            onPress={() => form.set({ file: '', fileDisplayName: '' })}
          />
        </View>
      )}
      <Options open={isChoosing} title={strings.SelectMedia} options={options} onClosed={() => setChoosing(false)} />
    </View>
  )
}

const styles = StyleSheet.create({
  box: { alignSelf: 'center', marginVertical: space.s },
  pressed: { opacity: 0.7 },
  empty: {
    width: SIDE,
    height: SIDE,
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.s,
    borderRadius: radius.m,
    borderWidth: 1,
    borderStyle: 'dashed',
    borderColor: color.themeBlue,
    backgroundColor: color.themeLightGray,
  },
  invitation: { color: color.blueText },
  remove: { position: 'absolute', top: -20, right: -20, alignItems: 'center', justifyContent: 'center' },
  disc: { position: 'absolute', width: 28, height: 28, borderRadius: radius.pill, backgroundColor: color.white },
})
