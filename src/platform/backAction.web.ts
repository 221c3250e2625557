const listeners: (() => void)[] = []

/** In the browser the Escape key is the back action. */
export function onBackAction(listener: () => void) {
  listeners.push(listener)
  return () => {
    listeners.splice(listeners.indexOf(listener), 1)
  }
}

// Listens in the capture phase (`true`), because text fields stop key events from bubbling.
window.addEventListener('keydown', (event) => event.key === 'Escape' && !event.repeat && listeners.at(-1)?.(), true)
