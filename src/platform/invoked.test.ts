import { onInvoked } from './invoked'

it('reports what launched the app, and every later invocation, each once', async () => {
  let held: string | null = 'quillory.compose'
  let announce = () => {}
  const native = {
    takeInvoked: async () => {
      const taken = held
      held = null
      return taken
    },
    addListener: (_event: string, listener: () => void) => void (announce = listener),
  }
  const heard: string[] = []
  const settled = () => new Promise(setImmediate)
  onInvoked(native, (invoked) => heard.push(invoked))
  await settled()
  expect(heard).toEqual(['quillory.compose'])

  held = 'quillory.calendar'
  announce()
  announce()
  await settled()
  expect(heard).toEqual(['quillory.compose', 'quillory.calendar'])
})
