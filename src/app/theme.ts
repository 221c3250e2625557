import { PixelRatio, Platform } from 'react-native'
import { isTablet, layoutWindow } from '@/platform/device'
import { isPotrait } from './colors'

/** The screen that text sizes and percentages are calculated from, as it was held when the app started. */
export type Screen = { width: number; height: number; density: number; isTablet: boolean; isAndroid: boolean }

const orientationOf = ({ width, height }: { width: number; height: number }) =>
  width > height ? 'LANDSCAPE' : 'PORTRAIT'

/**
 * Scales a size from the reference layout, which is 320 units wide, to a screen. Tablets show text in nearly the same
 * size as phones.
 */
export function scaled(size: number, on: Screen) {
  const whole = Math.round(Math.round(((size * on.width) / 320) * on.density) / on.density)
  const isUpright = isPotrait(orientationOf(on))
  if (!on.isTablet) return whole / (isUpright ? 1 : 2)
  if (isUpright) return whole / 2.1
  return whole / (on.isAndroid ? 3.2 : 2.8)
}

const BODY = { size: 12, least: 14, most: 17 }
const SMALLEST_TEXT = 11

/** Like `scaled`, but scales all text together so that body text stays between 14 and 17 units. */
export function textSize(size: number, on: Screen) {
  const body = scaled(BODY.size, on)
  const bounded = Math.min(BODY.most, Math.max(BODY.least, body))
  return Math.max(SMALLEST_TEXT, (scaled(size, on) * bounded) / body)
}

const device: Screen = {
  ...layoutWindow,
  density: PixelRatio.get(),
  isTablet,
  isAndroid: Platform.OS === 'android',
}

const sizes = {
  xxxxsmall: 6,
  xxxsmall: 7,
  xxsmall: 9,
  xsmall: 10,
  minixxxx: 11.2,
  minixxx: 11.4,
  minixx: 11.6,
  minix: 11,
  mini: 12,
  regular: 14,
  small: 15,
  medium: 17,
  mediumx: 18,
  large: 20,
  xlarge: 25,
  xxlarge: 27,
  bigger: 30,
  xbigger: 35,
  xxbigger: 40,
}

export const fontSize = Object.fromEntries(
  Object.entries(sizes).map(([name, size]) => [name, textSize(size, device)]),
) as Record<keyof typeof sizes, number>

export const fontStyle = { italic: 'italic', normal: 'normal' } as const

export const fontFamily = {
  RobotoBlack: 'Roboto-Black',
  RobotoBold: 'Roboto-Bold',
  RobotoItalic: 'Roboto-Italic',
  RobotoLight: 'Roboto-Light',
  RobotoMedium: 'Roboto-Medium',
  RobotoRegular: 'Roboto-Regular',
  RobotoThin: 'Roboto-Thin',
} as const

const percentOf = (whole: number) => (percent: number | string) =>
  PixelRatio.roundToNearestPixel((whole * Number.parseFloat(String(percent))) / 100)

export const screen = {
  isiPAD: isTablet,
  /** What the app's texts call the device */
  noun: isTablet ? 'Device' : 'Phone',
  screenWidth: device.width,
  orientation: orientationOf(device),
  wp: percentOf(device.width),
  hp: percentOf(device.height),
}

const isUpright = isPotrait(screen.orientation)

export const responsiveWidth = (percent: number | string) => screen.wp(percent) / (isUpright ? 1 : isTablet ? 1.5 : 2)
export const responsiveHeight = (percent: number | string) => screen.hp(percent) * (isUpright ? 1 : 2)

export const color = {
  transparent: 'transparent',
  red: 'red',
  black: '#000000',
  white: '#FFFFFF',
  gray: '#50576e',
  darkBlue: '#4f5372',
  lightGray: '#D7D7D7',
  modalBg: 'rgba(0,0,0,0.4)',
  modalMidBg: 'rgba(0,0,0,0.5)',
  modalDarkBg: 'rgba(0,0,0,0.6)',
  modalLightBg: 'rgba(0,0,0,0.2)',
  modalWhiteDarkBg: 'rgba(255,255,255,0.8)',
  themeBlue: '#6979CB',
  themeLightBlue: '#B5C0F6',
  themeLightBlue2: '#E9ECF8',
  themeGreen: '#6ACC8B',
  themeOrange: '#d39e00',
  themeDarkGray: '#C4C7DA',
  themeGray: '#c8c8c8',
  themeLightGray: '#f6f6fb',
  themeMidGray: '#e8e8ff',
  themeIconGray: '#5A5E7F',
  themeDarkText: '#181A3B',
  themeIconBg: '#E7E7E9',
  themePlaceholder: '#A3A3B1',
  themeRed: '#D85A74',
  themeGraySwitch: '#CFCFD4',
  themeSliderBg: '#F3F4F5',
  themeLightGreen: '#BDD4C4',
  themeGold: 'rgba(212, 175, 55, 1)',
  themeLightGold: 'rgba(212, 175, 55, 0.5)',
  themeSkyBlue: 'rgba(77, 156, 224, 1)',
  themeLightSkyBlue: 'rgba(77, 156, 224, 0.5)',

  // Darker colours, for where one of those above would be hard to read:
  /** Background of white text: header, own message, button, badge */
  blueFill: '#5E6EC3',
  /** Blue text, and the background of a pressed blue button */
  blueText: '#4F5FB6',
  /** Times, placeholders, captions */
  hint: '#686C8A',
  /** Delete buttons, invalid fields, red counters */
  redStrong: '#C13B57',
  hairline: '#E4E5EF',
  /** Text on `themeIconBg`, the background of disabled buttons */
  disabledText: '#5A5E72',
} as const

export const space = { xs: 4, s: 8, m: 12, l: 16, xl: 24, xxl: 32 } as const
export const radius = { s: 4, m: 10, l: 18, pill: 999 } as const

/** Sizes that differ between phones and tablets. Screens use these instead of checking for the device. */
export const size = {
  header: isTablet ? 58 : 55,
  /** Titles with more letters than this are shown in a smaller font. */
  titleLetters: isTablet ? Infinity : 24,
  roundField: isTablet ? 48 : 44,
  /** Maximum widths */
  formWidth: isTablet ? 608 : undefined,
  fullSheetWidth: isTablet ? 560 : undefined,
  listWidth: isTablet ? 720 : undefined,
  sheetWidth: 480,
  /** Windows that are less high, such as a phone in landscape, have no space for a second row of buttons. */
  lowWindow: 480,
  /** The same for the space above the keyboard in a wide window. It is only this low while the keyboard is open. */
  lowWideWindow: isTablet ? 440 : 240,
  /** Columns of a screen that shows files as tiles */
  gridColumns: isTablet ? 3 : 2,
  /** Column width in a table that scrolls sideways */
  cellWidth: isTablet ? 180 : 140,
  bubbleWidth: isTablet ? '60%' : '78%',
  /** Maximum height of the composer's text field */
  composerHeight: isTablet ? 130 : 120,
} as const

/** Centres a list, and everything that is aligned with it, in a wide window. */
export const listColumn = { width: '100%', maxWidth: size.listWidth, alignSelf: 'center' } as const

export const shadow = {
  raised: { boxShadow: '0px 1px 3px rgba(24, 26, 59, 0.1)' },
  floating: { boxShadow: '0px 8px 24px rgba(24, 26, 59, 0.18)' },
} as const

/** The z-order of what is shown above screens, sheets and dialogs */
export const layer = { busy: 20, toast: 30 } as const

/** Durations of animations in milliseconds */
export const motion = { fade: 150, sheetIn: 250, sheetOut: 200, pulse: 1200 } as const

const face = (size: number, fontFamily: string) => ({ fontFamily, fontSize: size, lineHeight: Math.round(size * 1.35) })

/** Text styles, named by their role */
export const type = {
  title: face(isTablet ? fontSize.regular : fontSize.small, fontFamily.RobotoBold),
  button: face(fontSize.regular, fontFamily.RobotoMedium),
  name: face(fontSize.mini, fontFamily.RobotoMedium),
  strongName: face(fontSize.mini, fontFamily.RobotoBold),
  body: face(fontSize.mini, fontFamily.RobotoRegular),
  preview: face(fontSize.minix, fontFamily.RobotoRegular),
  label: face(fontSize.minix, fontFamily.RobotoMedium),
  small: face(fontSize.xsmall, fontFamily.RobotoRegular),
  smallStrong: face(fontSize.xsmall, fontFamily.RobotoMedium),
} as const
