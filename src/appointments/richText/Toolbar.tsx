import { ScrollView, StyleSheet } from 'react-native'
import { color } from '@/app/theme'
import { AppIcon, type MaterialName } from '@/app/widgets/AppIcon'
import { Text } from '@/app/widgets/Text'
import { Touchable } from '@/app/widgets/Touchable'

/**
 * `command` and `value` are arguments of `document.execCommand`, except for the command "finish", which hides the
 * keyboard. A tool without an icon shows its label.
 */
export type Tool = { label: string; icon?: MaterialName; command: string; value?: string }

const tools: Tool[] = [
  { label: 'Hide keyboard', icon: 'keyboard-hide', command: 'finish' },
  { label: 'Undo', icon: 'undo', command: 'undo' },
  { label: 'Redo', icon: 'redo', command: 'redo' },
  { label: 'Block quote', icon: 'format-quote', command: 'formatBlock', value: 'blockquote' },
  { label: 'Bold', icon: 'format-bold', command: 'bold' },
  ...[1, 2, 3, 4].map((level) => ({ label: `H${level}`, command: 'formatBlock', value: `h${level}` })),
  { label: 'Italic', icon: 'format-italic', command: 'italic' },
  { label: 'Underline', icon: 'format-underlined', command: 'underline' },
  { label: 'Strike-through', icon: 'format-strikethrough', command: 'strikeThrough' },
  { label: 'Remove formatting', icon: 'format-clear', command: 'removeFormat' },
  { label: 'Subscript', icon: 'subscript', command: 'subscript' },
  { label: 'Superscript', icon: 'superscript', command: 'superscript' },
  { label: 'Insert link', icon: 'link', command: 'createLink' },
  { label: 'Align left', icon: 'format-align-left', command: 'justifyLeft' },
  { label: 'Align center', icon: 'format-align-center', command: 'justifyCenter' },
  { label: 'Align right', icon: 'format-align-right', command: 'justifyRight' },
  { label: 'Bulleted list', icon: 'format-list-bulleted', command: 'insertUnorderedList' },
  { label: 'Numbered list', icon: 'format-list-numbered', command: 'insertOrderedList' },
  { label: 'Horizontal line', icon: 'horizontal-rule', command: 'insertHorizontalRule' },
]

const SIDE = 44

type Props = { formats: readonly string[]; width: number; onPress: (tool: Tool) => void }

/** Shows the tools in two rows if the editor is wide enough, otherwise in one row that scrolls. */
export function Toolbar({ formats, width, onPress }: Props) {
  const half = (tools.length / 2) * SIDE
  return (
    <ScrollView
      horizontal
      keyboardShouldPersistTaps="always"
      style={styles.bar}
      contentContainerStyle={width >= half && [styles.twoLines, { width: half }]}
    >
      {tools.map((tool) => {
        const isOn = formats.includes(tool.value ?? tool.command)
        const tone = isOn ? color.blueText : color.themeIconGray
        return (
          <Touchable
            key={tool.label}
            accessibilityLabel={tool.label}
            aria-pressed={isOn || undefined}
            series="tool"
            onPress={() => onPress(tool)}
            style={[styles.tool, isOn && styles.on]}
            pressed={styles.on}
          >
            {tool.icon ? (
              <AppIcon name={{ material: tool.icon }} size={22} color={tone} />
            ) : (
              <Text as="strongName" style={{ color: tone }}>
                {tool.label}
              </Text>
            )}
          </Touchable>
        )
      })}
    </ScrollView>
  )
}

const styles = StyleSheet.create({
  bar: { flexGrow: 0, backgroundColor: color.themeLightGray, borderBottomWidth: 1, borderBottomColor: color.hairline },
  twoLines: { flexWrap: 'wrap' },
  tool: { width: SIDE, height: SIDE, alignItems: 'center', justifyContent: 'center' },
  on: { backgroundColor: color.themeLightBlue2 },
})
