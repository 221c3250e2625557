const listeners: (() => void)[] = []

/** In the browser the Escape key is the back action. */
export function onBackAction(listener: () => void) {
  listeners.push(listener)
  return () => {
    listeners.splice(listeners.indexOf(listener), 1)
  }
}

window.addEventListener('keydown', (event) => {
  if (event.key === 'Escape') listeners.at(-1)?.()
})
