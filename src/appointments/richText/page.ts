import { color, type } from '@/app/theme'
import { POST_TO_APP } from '@/platform/ScriptedPage'

export type ToPage =
  /** Shows the email's HTML. `before` is the part of its document that precedes `html`: only its styles are used. */
  | { do: 'fill'; html: string; before: string }
  /** Adds CSS rules for fonts */
  | { do: 'addStyles'; rules: string }
  | { do: 'run'; command: string; value?: string }
  | { do: 'finish' }

export type FromPage =
  | { is: 'ready' | 'finished' }
  | { is: 'changed'; html: string }
  /** The formats of the text at the caret, such as "bold" */
  | { is: 'formatted'; formats: string[] }

/** The page's script. The app's build doesn't compile or check this text, and it can't import anything. */
const script = `
const post = ${POST_TO_APP}
const send = (message) => post(JSON.stringify(message))
const editor = document.body.firstElementChild
const exec = document.execCommand.bind(document)
const toggles = ['bold', 'italic', 'underline', 'strikeThrough', 'subscript', 'superscript',
  'justifyCenter', 'justifyRight', 'insertUnorderedList', 'insertOrderedList']
let stored, initialHtml, range

// The fields of a form hide its methods: with <input name="closest"> in an email, form.closest is that field. So these
// methods are taken from the prototype.
const { closest, getAttributeNames, matches, removeAttribute } = Element.prototype

function fill(html, before) {
  const head = document.createElement('template')
  head.innerHTML = before.replace(/<body(?=[^<]*$)/i, '<div')
  document.head.append(...head.content.querySelectorAll('style'))
  const body = head.content.lastElementChild
  if (body) document.body.style.cssText = body.style.cssText

  const inert = document.createElement('template')
  inert.innerHTML = html
  for (const active of inert.content.querySelectorAll('script, meta, base, link, iframe, object, embed')) active.remove()
  for (const element of inert.content.querySelectorAll('*'))
    for (const name of getAttributeNames.call(element))
      // An image or form with a name hides the member of document that has the same name.
      if (name.startsWith('on') || (name === 'name' && matches.call(element, 'img, form')))
        removeAttribute.call(element, name)
  editor.replaceChildren(inert.content)
  editor.contentEditable = true
  stored = html
  initialHtml = editor.innerHTML
}

function report() {
  if (stored === undefined) return
  const html = editor.innerHTML
  // While nothing is edited, the app gets the stored HTML back, not the browser's version of it.
  send({ is: 'changed', html: html === initialHtml ? stored : html === '<br>' ? '' : html })
}

const block = () => document.queryCommandValue('formatBlock')
const sendFormats = () =>
  send({ is: 'formatted', formats: [block(), ...toggles.filter((name) => document.queryCommandState(name))] })

function run(command, value) {
  const selection = getSelection()
  const before = editor.contains(selection.anchorNode) ? selection.getRangeAt(0) : range
  if (document.activeElement !== editor || !document.hasFocus()) {
    editor.focus()
    if (before) selection.setBaseAndExtent(before.startContainer, before.startOffset, before.endContainer, before.endOffset)
  }
  exec(command, false, command === 'formatBlock' && block() === value ? 'p' : value)
  sendFormats()
}

function finish() {
  editor.blur()
  report()
  send({ is: 'finished' })
}

addEventListener('message', ({ data, source }) => {
  if (source && source !== parent) return
  const message = JSON.parse(data)
  if (message.do === 'fill') fill(message.html, message.before)
  if (message.do === 'addStyles') document.head.append(Object.assign(document.createElement('style'), { textContent: message.rules }))
  if (message.do === 'run') run(message.command, message.value)
  if (message.do === 'finish') finish()
})
document.addEventListener('selectionchange', () => {
  const selection = getSelection()
  if (!editor.contains(selection.anchorNode)) return
  range = selection.getRangeAt(0).cloneRange()
  sendFormats()
})
editor.addEventListener('input', report)
editor.addEventListener('click', (event) => closest.call(event.target, 'a, area') && event.preventDefault())
send({ is: 'ready' })
`

/**
 * The HTML of the editor's page. The email's own HTML is sent to the page later, as a message. The security policy allows
 * only the page's script to run, and none from the email.
 */
export function editorPage() {
  const nonce = Math.random().toString(36).slice(2)
  const policy = `default-src 'none'; script-src 'nonce-${nonce}'; style-src 'unsafe-inline'; img-src https: http: data:; font-src data:; form-action 'none'; base-uri 'none'`
  return `<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta http-equiv="Content-Security-Policy" content="${policy}">
<meta name="viewport" content="width=device-width, initial-scale=1, maximum-scale=1">
<title>Editor</title>
<style>
  body { margin: 0; font: ${type.body.fontSize}px/1.35 Roboto, system-ui, sans-serif; color: ${color.themeDarkText} }
  body > div { box-sizing: border-box; min-height: 100vh; padding: 12px 14px; outline: 0; overflow-wrap: anywhere }
  body > div > :first-child { margin-top: 0 }
  blockquote { margin-left: 0; padding-left: 12px; border-left: 3px solid ${color.themeDarkGray} }
  img { max-width: 100% }
</style>
<body><div role="textbox" aria-multiline="true" aria-label="Rich text"></div><script nonce="${nonce}">${script}</script>`
}
