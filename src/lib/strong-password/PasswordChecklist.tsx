import { StyleSheet, View } from 'react-native'
import { color, space } from '@/app/theme'
import { AppIcon } from '@/app/widgets/AppIcon'
import { Text } from '@/app/widgets/Text'
import { getDefaultRuleLabel, getValidation, passwordRules } from './PasswordRules'

type Props = { newPassword: string; confirmPassword: string; validationRules?: typeof passwordRules }

/** The rules for a new password. Each has a mark that is updated while the user types. */
export function PasswordChecklist({ newPassword, confirmPassword, validationRules = passwordRules }: Props) {
  // Unmet rules turn red only after the user has started to type.
  const notYet = newPassword ? color.redStrong : color.hint
  return (
    <View style={styles.list}>
      <Text as="preview" style={styles.heading}>
        Your new password must be at least 8 characters long and include each of the following:
      </Text>
      {validationRules.map((rule) => {
        const isMet = getValidation(rule, newPassword, confirmPassword)
        const label = rule.label ?? getDefaultRuleLabel(rule)
        return (
          <View key={rule.key} style={styles.row} accessible accessibilityLabel={`${label}: ${isMet ? 'yes' : 'no'}`}>
            <AppIcon
              name={isMet ? 'check-circle' : 'times-circle'}
              size={18}
              color={isMet ? color.themeBlue : notYet}
            />
            <Text as="preview" style={styles.label}>
              {label}
            </Text>
          </View>
        )
      })}
    </View>
  )
}

const styles = StyleSheet.create({
  list: { gap: space.s },
  heading: { marginBottom: space.s, color: color.gray },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  label: { flex: 1, color: color.gray },
})
