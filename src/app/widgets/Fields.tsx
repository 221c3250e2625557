import { useState, type ReactNode, type Ref } from 'react'
import { StyleSheet, View, type TextInput as Input, type TextInputProps } from 'react-native'
import { askingFor } from '@/app/isAskedFor'
import { color, radius, size, space } from '@/app/theme'
import { AppIcon, type IconName } from './AppIcon'
import { IconButton } from './IconButton'
import { KeepParentClear } from './KeepClear'
import { Spinner } from './Spinner'
import { Text, TextInput } from './Text'

/** Settings of the keyboard and of the password manager, for each kind of field. */
const kinds = {
  text: {},
  name: { autoCapitalize: 'words', autoCorrect: false },
  capitals: { autoCapitalize: 'characters', autoCorrect: false },
  username: { autoCapitalize: 'none', autoCorrect: false, autoComplete: 'username', textContentType: 'username' },
  password: {
    autoCapitalize: 'none',
    autoCorrect: false,
    spellCheck: false,
    autoComplete: 'current-password',
    textContentType: 'password',
  },
  newPassword: {
    autoCapitalize: 'none',
    autoCorrect: false,
    spellCheck: false,
    autoComplete: 'new-password',
    textContentType: 'newPassword',
  },
  code: {
    autoCapitalize: 'none',
    autoCorrect: false,
    spellCheck: false,
    keyboardType: 'number-pad',
    autoComplete: 'one-time-code',
    textContentType: 'oneTimeCode',
  },
  email: {
    autoCapitalize: 'none',
    autoCorrect: false,
    keyboardType: 'email-address',
    autoComplete: 'email',
    textContentType: 'emailAddress',
  },
  phone: { keyboardType: 'phone-pad', autoComplete: 'tel', textContentType: 'telephoneNumber' },
  digits: { keyboardType: 'number-pad' },
  decimal: { inputMode: 'decimal' },
  url: { autoCapitalize: 'none', autoCorrect: false, keyboardType: 'url', autoComplete: 'url', textContentType: 'URL' },
} satisfies Record<string, TextInputProps>

/** For data of other people, where the device shouldn't suggest the user's own. */
export const noAutofill = { autoComplete: 'off', textContentType: 'none' } as const

export type FieldKind = keyof typeof kinds

type FieldProps = Omit<TextInputProps, 'onChangeText' | 'onChange'> & {
  value: string
  onChange: (text: string) => void
  kind?: FieldKind
  /** Marks the field as the reason why the last attempt failed. */
  isRefused?: boolean
  /** The password comes from the device's storage. It wasn't typed, so it can't be made visible. */
  isRemembered?: boolean
  ref?: Ref<Input>
}

/** Shown in an empty read-only field */
export const NO_VALUE = '–'

/** Returns `NO_VALUE` for a missing value, so that a label never has nothing next to it. Zero is a value. */
export const orNoValue = (value: ReactNode) => (value || value === 0 ? value : NO_VALUE)

const isSecret = (kind: FieldKind) => kind === 'password' || kind === 'newPassword'

/** The text input inside a field's border. Passwords have a button that shows them. */
function BoxedInput({ kind = 'text', value, onChange, isRefused, isRemembered, style, ...rest }: FieldProps) {
  const [isHidden, setHidden] = useState(isSecret(kind))
  return (
    <>
      <TextInput
        {...kinds[kind]}
        secureTextEntry={isHidden || isRemembered}
        aria-invalid={isRefused}
        {...rest}
        value={value}
        onChangeText={onChange}
        style={[styles.input, style]}
      />
      {isSecret(kind) && !isRemembered && rest.editable !== false && (
        <IconButton
          icon={isHidden ? 'eye' : 'eye-slash'}
          label={isHidden ? 'Show password' : 'Hide password'}
          size={18}
          color={color.themeBlue}
          onPress={() => setHidden(!isHidden)}
        />
      )}
    </>
  )
}

/** Tells whether a field has the focus, for the look of its border. */
function useFocus({ onFocus, onBlur }: Pick<TextInputProps, 'onFocus' | 'onBlur'> = {}) {
  const [isFocused, setFocused] = useState(false)
  const listeners: Pick<TextInputProps, 'onFocus' | 'onBlur'> = {
    onFocus(event) {
      setFocused(true)
      onFocus?.(event)
    },
    onBlur(event) {
      setFocused(false)
      onBlur?.(event)
    },
  }
  return { isFocused, listeners }
}

/**
 * The round text field of the screens before the sign-in. A remembered password is hidden while the field has the
 * focus, so that typed text replaces it and isn't added to it.
 */
export function Textfield({ leftIcon, placeholder, ...rest }: FieldProps & { leftIcon: IconName }) {
  const { isFocused, listeners } = useFocus(rest)
  const tone = rest.isRefused ? color.redStrong : color.themeBlue
  return (
    <View style={[styles.round, isFocused && styles.roundFocused, rest.isRefused && styles.roundRefused]}>
      <AppIcon name={leftIcon} size={18} color={tone} style={styles.roundIcon} />
      <BoxedInput
        accessibilityLabel={placeholder}
        placeholder={placeholder}
        {...rest}
        {...listeners}
        value={rest.isRemembered && isFocused ? '' : rest.value}
      />
    </View>
  )
}

type EditFieldProps = FieldProps & {
  /** The label above the field. Without a title, the placeholder is the label for screen readers. */
  title?: string
  /** At the right of the label, for example a switch */
  beside?: ReactNode
}

/** A text field in a form, with an optional label above it. */
export function EditField({ title, beside, isRefused, editable = true, multiline, ...rest }: EditFieldProps) {
  const { isFocused, listeners } = useFocus(rest)
  const look = [
    styles.box,
    multiline && styles.tall,
    isFocused && styles.focused,
    isRefused && styles.refused,
    !editable && styles.readOnly,
  ]
  const field = (
    <View style={look}>
      <BoxedInput
        accessibilityLabel={title ?? rest.placeholder}
        editable={editable}
        multiline={multiline}
        textAlignVertical={multiline ? 'top' : 'center'}
        isRefused={isRefused}
        {...rest}
        {...listeners}
        placeholder={editable || rest.value ? rest.placeholder : NO_VALUE}
      />
      {isRefused && <KeepParentClear />}
    </View>
  )
  return title ? (
    <Labelled title={title} beside={beside}>
      {field}
    </Labelled>
  ) : (
    field
  )
}

/** A label above any control of a form. */
export const Labelled = ({ title, beside, children }: { title: string; beside?: ReactNode; children: ReactNode }) => {
  const label = (
    <Text as="label" style={styles.label}>
      {title}
    </Text>
  )
  return (
    <View style={styles.labelled}>
      {beside ? (
        <View style={styles.labelLine}>
          {label}
          {beside}
        </View>
      ) : (
        label
      )}
      {children}
    </View>
  )
}

type SearchProps = {
  value: string
  onChange: (text: string) => void
  placeholder: string
  onSubmit?: () => void
  isSearching?: boolean
}

/** The search field above a list. */
export function SearchBar({ value, onChange, placeholder, onSubmit, isSearching }: SearchProps) {
  const { isFocused, listeners } = useFocus()
  return (
    <View style={[styles.search, isFocused && styles.searching]}>
      {isSearching ? <Spinner label="Searching" size={16} /> : <AppIcon name="search" size={16} />}
      <TextInput
        value={value}
        onChangeText={onChange}
        placeholder={placeholder}
        accessibilityLabel={placeholder}
        role="searchbox"
        returnKeyType="search"
        autoCorrect={false}
        onSubmitEditing={onSubmit && askingFor(onSubmit)}
        style={styles.input}
        {...listeners}
      />
      {value !== '' && <IconButton icon="times-circle" label="Clear search" size={16} onPress={() => onChange('')} />}
    </View>
  )
}

const styles = StyleSheet.create({
  input: { flex: 1, alignSelf: 'stretch', minWidth: 0, paddingVertical: 0, paddingHorizontal: 0 },
  round: {
    width: '100%',
    height: size.roundField,
    flexDirection: 'row',
    alignItems: 'center',
    paddingLeft: space.l,
    borderRadius: radius.pill,
    borderWidth: 1,
    borderColor: color.themeBlue,
    backgroundColor: color.white,
  },
  roundFocused: { borderWidth: 2, paddingLeft: space.l - 1 },
  roundRefused: { borderColor: color.redStrong, borderWidth: 2, paddingLeft: space.l - 1 },
  roundIcon: { width: 22, marginRight: space.m, textAlign: 'center' },
  labelled: { gap: 6 },
  labelLine: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', marginBottom: -space.xs },
  label: { color: color.gray },
  box: {
    alignSelf: 'stretch',
    height: 48,
    flexDirection: 'row',
    alignItems: 'center',
    paddingLeft: 14,
    paddingRight: space.xs,
    borderRadius: radius.m,
    borderWidth: 1,
    borderColor: color.themeDarkGray,
    backgroundColor: color.white,
  },
  tall: { height: 96, paddingVertical: space.m },
  focused: { borderColor: color.themeBlue, borderWidth: 2, paddingLeft: 13 },
  refused: { borderColor: color.redStrong, borderWidth: 2, paddingLeft: 13 },
  readOnly: { backgroundColor: color.themeLightGray },
  search: {
    height: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingLeft: space.m,
    borderRadius: radius.m,
    borderWidth: 1,
    borderColor: color.themeGray,
    backgroundColor: color.white,
  },
  searching: { borderColor: color.themeBlue, borderWidth: 2, paddingLeft: space.m - 1 },
})
