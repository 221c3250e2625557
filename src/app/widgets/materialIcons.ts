/**
 * The Material icons that the app uses, as code points of their font. To add one, look it up in `MaterialIcons.json` of
 * `@expo/vector-icons`. That list isn't imported, because its 2,200 icons would delay the start.
 */
export const material = {
  'add-photo-alternate': 0xe43e,
  bolt: 0xea0b,
  close: 0xe5cd,
  'dynamic-form': 0xf1bf,
  'event-available': 0xe614,
  'format-align-center': 0xe234,
  'format-align-left': 0xe236,
  'format-align-right': 0xe237,
  'format-bold': 0xe238,
  'format-clear': 0xe239,
  'format-italic': 0xe23f,
  'format-list-bulleted': 0xe241,
  'format-list-numbered': 0xe242,
  'format-quote': 0xe244,
  'format-strikethrough': 0xe246,
  'format-underlined': 0xe249,
  forum: 0xe0bf,
  'horizontal-rule': 0xf108,
  'keyboard-hide': 0xe31a,
  link: 0xe157,
  opacity: 0xe91c,
  redo: 0xe15a,
  refresh: 0xe5d5,
  subscript: 0xf111,
  superscript: 0xf112,
  undo: 0xe166,
  'verified-user': 0xe8e8,
}
