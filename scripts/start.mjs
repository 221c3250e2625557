// `npm start` builds the browser app and serves it. `npm start web`, `ios` or `android` starts a development build that
// reloads when its sources change. Further arguments are passed to Expo.
import { spawn } from 'node:child_process'
import { createRequire } from 'node:module'
import buildWeb from './build-web.mjs'
import { checkNode, installPackages, root } from './prepare.mjs'

const [target, ...more] = process.argv.slice(2)
const isPhone = target === 'ios' || target === 'android'

checkNode()
await installPackages()
if (!target) await buildWeb()

const service = spawn(process.execPath, ['--import', 'tsx', 'local-service/main.ts'], {
  cwd: root,
  // A phone connects over the network, so the service must not listen on this machine only.
  env: { ...process.env, ...(isPhone && { QUILLORY_HOST: '0.0.0.0' }) },
  // The service sends its URL through the IPC channel, and exits when this process ends and closes the channel.
  stdio: ['ignore', 'ignore', 'inherit', 'ipc'],
})
service.on('exit', (code) => process.exit(code))
service.on('message', async (url) => {
  const address = isPhone ? url.replace('localhost', await hostName()) : url
  console.log(`
  ${target ? 'The local service' : 'Quillory'} is at ${address}${isPhone ? ', and open to your network' : ''}

  Sign in as owner, staff, support or partner. The password is quillory.
  Ctrl+C ends it.
`)
  if (!target) return
  const command = ['npx expo', isPhone ? `run:${target}` : 'start --web', ...more].join(' ')
  const env = { EXPO_PUBLIC_LOCAL_SERVER: address, ...process.env }
  const expo = spawn(command, { cwd: root, env, shell: true, stdio: 'inherit' })
  expo.on('exit', (code) => code && process.exit(code))
})

/** This machine's address for a phone, where `localhost` would be the phone itself. Expo finds it in the same way. */
async function hostName() {
  const { lanNetwork } = createRequire(import.meta.url)('lan-network')
  return process.env.REACT_NATIVE_PACKAGER_HOSTNAME || (await lanNetwork()).address
}
