import type { View } from 'react-native'

const isField = (element: unknown): element is HTMLInputElement | HTMLTextAreaElement =>
  element instanceof HTMLElement && element.matches('input, textarea')

export const focusedField = () =>
  isField(document.activeElement) ? (document.activeElement as unknown as Pick<View, 'measureInWindow'>) : null

/**
 * If the app changes what was just typed, for example to group the digits of a card number, React replaces the field's
 * text, which moves the caret to the end. This puts it back behind the same letter or digit.
 */
function keepCaret({ target: field, inputType }: InputEvent) {
  if (!isField(field)) return
  const { value: typed, selectionEnd: caret } = field
  if (caret === null || caret === typed.length) return
  const before = typed.slice(0, caret)
  const signs = before.replace(/\W/g, '').length

  const putBack = () => {
    const { value } = field
    if (value === typed) return
    // A name's first letter becomes a capital. `\w` knows no letters with accents, so this compares them.
    const isSame = value.toLowerCase().startsWith(before.toLowerCase())
    const place = isSame ? caret : value.match(`^(\\W*\\w){${signs}}`)?.[0].length
    if (place === undefined) return
    // The Delete key moves on behind a gap, which the app has put back.
    const gap = inputType === 'deleteContentForward' ? value.slice(place).search(/\w|$/) : 0
    field.setSelectionRange(place + gap, place + gap)
  }
  // React handles the event below the window, between the window's capturing and bubbling listeners.
  window.addEventListener('input', putBack, { once: true })
}

window.addEventListener('input', keepCaret as EventListener, true)

/** What the user last pressed. Null after a key. */
let pressed: Node | null = document
window.addEventListener('keydown', () => (pressed = null), true)
window.addEventListener('pointerdown', ({ target }) => (pressed = target as Node), true)

export const isMovingByKeys = () => pressed === null && !isField(document.activeElement)

export const leavesFocus = {
  onMouseDown: (event: MouseEvent) => isField(event.target) || event.preventDefault(),
}

export const moveFocusTo = (view: View) => (view as unknown as HTMLElement).focus({ preventScroll: true })

/** The open dialogs. The last one has the focus, and handles the Tab key. */
const dialogs: HTMLElement[] = []

export function focusHolder() {
  const before = document.activeElement
  return (view: View) => {
    const dialog = view as unknown as HTMLElement
    // If this dialog replaces another one, the button that opened it has disappeared together with that dialog.
    const opener = before?.isConnected ? before : document.activeElement
    dialogs.push(dialog)
    if (!dialog.contains(document.activeElement)) dialog.focus({ preventScroll: true })
    return () => {
      dialogs.splice(dialogs.indexOf(dialog), 1)
      const hasMovedOn = document.activeElement !== document.body && !dialog.contains(document.activeElement)
      if (!hasMovedOn && opener instanceof HTMLElement) opener.focus({ preventScroll: true })
    }
  }
}

/** Whether a part of the element is within the area that scrolls it */
function isInView(element: HTMLElement) {
  let scroller = element.parentElement
  while (scroller && getComputedStyle(scroller).overflowY === 'visible') scroller = scroller.parentElement
  const [area, own] = [scroller?.getBoundingClientRect(), element.getBoundingClientRect()]
  return !area || (own.bottom > area.top + 1 && own.top < area.bottom - 1)
}

/**
 * The Tab key and screen readers follow the order of the document. A long list reuses the cells that scroll out of view
 * for the rows that come into it, so its cells would stand in the document in any order. They are sorted whenever a list
 * has changed, and just before Tab is handled.
 */
export function sortRows(tab?: KeyboardEvent) {
  const placeOf = (cell: HTMLElement) => Number(cell.dataset.place)
  const allCells = [...document.querySelectorAll<HTMLElement>('[data-place]')]
  for (const list of new Set(allCells.map((cell) => cell.parentElement))) {
    const sorted = allCells.filter((cell) => cell.parentElement === list)
    sorted.sort((one, other) => placeOf(one) - placeOf(other))
    // If Tab moves the focus into the list, it must reach a visible row, not one that is rendered in advance above or
    // below.
    if (tab && !list?.contains(document.activeElement))
      sorted.sort((one, other) => (Number(isInView(other)) - Number(isInView(one))) * (tab.shiftKey ? -1 : 1))
    // A cell that is moved loses the focus, the press and the selected text, and screen readers lose their place. So as
    // few as possible are moved, around the one that the user is in.
    const used = [pressed, document.activeElement].map((part) => sorted.findIndex((cell) => cell.contains(part)))
    const kept = used.find((index) => index >= 0) ?? sorted.length >> 1
    sorted.slice(kept).reduce((last, cell) => {
      if (last.nextSibling !== cell) last.after(cell)
      return cell
    })
    sorted.slice(0, kept + 1).reduceRight((next, cell) => {
      if (next.previousSibling !== cell) next.before(cell)
      return cell
    })
  }
}

const onTab = (event: KeyboardEvent) => event.key === 'Tab' && sortRows(event.type === 'keydown' ? event : undefined)
window.addEventListener('keydown', onTab, true)
window.addEventListener('keyup', onTab, true)

/** Moves between the tabs of a bar with the arrow keys. */
function moveInTabs({ key, target }: KeyboardEvent) {
  const step = key === 'ArrowRight' ? 1 : key === 'ArrowLeft' ? -1 : 0
  if (!step || !(target instanceof HTMLElement) || !target.matches('[role=tab]')) return
  const tabs = [...(target.closest('[role=tablist]')?.querySelectorAll<HTMLElement>('[role=tab]') ?? [])]
  tabs[tabs.indexOf(target) + step]?.focus()
}

window.addEventListener('keydown', moveInTabs)

function keepInside(event: KeyboardEvent) {
  const dialog = dialogs.at(-1)
  if (!dialog || event.key === 'Escape') return
  if (!dialog.contains(document.activeElement)) {
    event.stopPropagation()
    dialog.focus({ preventScroll: true })
  }
  if (event.key !== 'Tab') return
  const stops = [...dialog.querySelectorAll<HTMLElement>('button, input, textarea, iframe, [tabindex]')].filter(
    (stop) => stop.tabIndex >= 0 && !stop.matches(':disabled') && stop.offsetParent,
  )
  const ends = event.shiftKey ? [stops[0], dialog] : [stops.at(-1) ?? dialog]
  if (!ends.some((end) => end === document.activeElement)) return
  event.preventDefault()
  stops.at(event.shiftKey ? -1 : 0)?.focus()
}

window.addEventListener('keydown', keepInside, true)

export function lockKeys() {
  const swallow = (event: KeyboardEvent) => {
    if (event.key !== 'Enter' && (event.key !== ' ' || isField(event.target))) return
    event.preventDefault()
    event.stopPropagation()
  }
  window.addEventListener('keydown', swallow, true)
  return () => window.removeEventListener('keydown', swallow, true)
}

const announced = document.createElement('div')
announced.ariaLive = 'polite'
announced.style.cssText = 'position: absolute; width: 1px; height: 1px; overflow: hidden; clip-path: inset(50%)'
document.body.prepend(announced)

export function announce(text: string) {
  announced.textContent = text
  return () => {
    announced.textContent = ''
  }
}

// Draws two rings around the focused element: one is visible on white, the other on blue. Both are inside the element,
// because lists and cards clip what is outside.
document.head.appendChild(document.createElement('style')).textContent = `
  :focus-visible:not(input, textarea, [role=dialog]) {
    outline: 2px solid #4F5FB6;
    outline-offset: -2px;
    box-shadow: inset 0 0 0 4px #FFFFFF;
  }
  [role=dialog] { outline: none }`
