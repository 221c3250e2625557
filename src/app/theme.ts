import { PixelRatio, Platform } from 'react-native'
import { isTablet, layoutWindow } from '@/platform/device'
import { isPotrait } from './colors'

/** What text sizes and percentages follow from: the screen as it was held when the app started. */
export type Screen = { width: number; height: number; density: number; isTablet: boolean; isAndroid: boolean }

const orientationOf = ({ width, height }: { width: number; height: number }) =>
  width > height ? 'LANDSCAPE' : 'PORTRAIT'

/** A size of the 320 units wide reference layout, scaled to a screen. Tablets get the same texts, not bigger ones. */
export function scaled(size: number, on: Screen) {
  const whole = Math.round(Math.round(((size * on.width) / 320) * on.density) / on.density)
  const isUpright = isPotrait(orientationOf(on))
  if (!on.isTablet) return whole / (isUpright ? 1 : 2)
  if (isUpright) return whole / 2.1
  return whole / (on.isAndroid ? 3.2 : 2.8)
}

const BODY = { size: 12, least: 14, most: 17 }
const SMALLEST_TEXT = 11

/** The same within bounds: all texts grow or shrink together until body text is easy to read. */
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
  /** What texts call the thing in a person's hand */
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

  // Where a colour above would be too pale to read:
  /** Under white text: header, own bubble, button, badge */
  blueFill: '#5E6EC3',
  /** Blue words; a pressed blue button */
  blueText: '#4F5FB6',
  /** Times, placeholders, captions */
  hint: '#686C8A',
  /** Delete, refused field, red counter */
  redStrong: '#C13B57',
  hairline: '#E4E5EF',
  /** On `themeIconBg`, the disabled button */
  disabledText: '#5A5E72',
} as const

export const space = { xs: 4, s: 8, m: 12, l: 16, xl: 24, xxl: 32 } as const
export const radius = { s: 4, m: 10, l: 18, pill: 999 } as const

/** What has another size on a tablet. Screens take it from here, and never ask for the device. */
export const size = {
  header: isTablet ? 58 : 55,
  /** A longer title only shows whole in smaller letters. */
  titleLetters: isTablet ? Infinity : 24,
  roundField: isTablet ? 48 : 44,
  /** The most that a form, a sheet of full height, a list and a low sheet grow in width */
  formWidth: isTablet ? 608 : undefined,
  fullSheetWidth: isTablet ? 560 : undefined,
  listWidth: isTablet ? 720 : undefined,
  sheetWidth: 480,
  /** Of a screen that shows files as tiles */
  gridColumns: isTablet ? 3 : 2,
  /** Of a column of a table that scrolls sideways */
  cellWidth: isTablet ? 180 : 140,
  bubbleWidth: isTablet ? '60%' : '78%',
  /** The most that the composer's field grows */
  composerHeight: isTablet ? 130 : 120,
} as const

/** The middle of a wide window, where the rows of a list stand and all that belongs to them. */
export const listColumn = { width: '100%', maxWidth: size.listWidth, alignSelf: 'center' } as const

export const shadow = {
  raised: { boxShadow: '0px 1px 3px rgba(24, 26, 59, 0.1)' },
  floating: { boxShadow: '0px 8px 24px rgba(24, 26, 59, 0.18)' },
} as const

/** What stands above what, over the screens and their sheets and dialogs */
export const layer = { busy: 20, toast: 30 } as const

/** In milliseconds */
export const motion = { fade: 150, sheetIn: 250, sheetOut: 200, pulse: 1200 } as const

const face = (size: number, fontFamily: string) => ({ fontFamily, fontSize: size, lineHeight: Math.round(size * 1.35) })

/** Texts by their role */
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
