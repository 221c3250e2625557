// `npm start` serves the built app, `npm run dev` (--dev) the one that follows every change of its sources.
import { spawn } from 'node:child_process'
import buildWeb from './build-web.mjs'
import { checkNode, installPackages, root } from './prepare.mjs'

const dev = process.argv.includes('--dev')

checkNode()
await installPackages()
if (!dev) await buildWeb()

const service = spawn(process.execPath, ['--import', 'tsx', 'local-service/main.ts'], {
  cwd: root,
  // The service tells its address through the last channel, and ends when that closes with this process.
  stdio: ['ignore', 'ignore', 'inherit', 'ipc'],
})
service.on('exit', (code) => process.exit(code))
service.on('message', (url) => {
  console.log(`
  Quillory is at ${dev ? 'the address below, its service at ' : ''}${url}

  Sign in as owner, staff, support or partner. The password is quillory.
  Ctrl+C ends it.
`)
  if (!dev) return
  const env = { EXPO_PUBLIC_SERVER_URL: url, ...process.env }
  spawn('npx expo start --web', { cwd: root, env, shell: true, stdio: 'inherit' })
})
