import { render, screen } from '@testing-library/react-native'
import { PixelRatio, Platform, StyleSheet } from 'react-native'
import { Text } from './Text'

/** The ratio of line height to letter size on the phone, where iOS caps both but Android only the letters. */
function lineToLetters(fontScale: number, most: number) {
  jest.spyOn(PixelRatio, 'getFontScale').mockReturnValue(fontScale)
  render(
    <Text maxFontSizeMultiplier={most} style={{ fontSize: 10, lineHeight: 13 }}>
      7
    </Text>,
  )
  const { lineHeight } = StyleSheet.flatten(screen.getByText('7').props.style)
  const capped = Math.min(fontScale, most)
  return (lineHeight * (Platform.OS === 'android' ? fontScale : capped)) / (10 * capped)
}

it.each([
  [1, 1.15],
  [1.1, 1.15],
  [2, 1.15],
  [2, 1],
])(
  'with a system font scale of %d, capped at %d, the line height keeps its ratio to the letters',
  (fontScale, most) => {
    expect(lineToLetters(fontScale, most)).toBeCloseTo(1.3)
  },
)
