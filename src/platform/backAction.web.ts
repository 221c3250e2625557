const listeners: (() => void)[] = []

/** In the browser the Escape key is the back action. */
export function onBackAction(listener: () => void) {
  listeners.push(listener)
  return () => {
    listeners.splice(listeners.indexOf(listener), 1)
  }
}

// On its way down: a field keeps its keys to itself.
window.addEventListener('keydown', (event) => event.key === 'Escape' && !event.repeat && listeners.at(-1)?.(), true)
