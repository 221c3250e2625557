// `npm start` serves the built app. With `web`, `ios` or `android` it starts the one that follows every change of its
// sources; further words go to Expo.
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
  // A phone reaches this machine over the network.
  env: { ...process.env, ...(isPhone && { QUILLORY_HOST: '0.0.0.0' }) },
  // The service tells its address through the last channel, and ends when that closes with this process.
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

/** The name by which a phone reaches this machine: to the phone, `localhost` is itself. Expo finds its own likewise. */
async function hostName() {
  const { lanNetwork } = createRequire(import.meta.url)('lan-network')
  return process.env.REACT_NATIVE_PACKAGER_HOSTNAME || (await lanNetwork()).address
}
