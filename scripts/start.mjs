// `npm start` serves the built app. With `web`, `ios` or `android` it starts the one that follows every change of its
// sources; further words go to Expo.
import { spawn } from 'node:child_process'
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
service.on('message', (url) => {
  console.log(`
  ${target ? 'The local service' : 'Quillory'} is at ${url}${isPhone ? ', and open to your network' : ''}

  Sign in as owner, staff, support or partner. The password is quillory.
  Ctrl+C ends it.
`)
  if (!target) return
  const where = isPhone ? { EXPO_PUBLIC_LOCAL_PORT: new URL(url).port } : { EXPO_PUBLIC_SERVER_URL: url }
  const command = ['npx expo', isPhone ? `run:${target}` : 'start --web', ...more].join(' ')
  const expo = spawn(command, { cwd: root, env: { ...where, ...process.env }, shell: true, stdio: 'inherit' })
  expo.on('exit', (code) => code && process.exit(code))
})
