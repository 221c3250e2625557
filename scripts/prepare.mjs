import { spawn } from 'node:child_process'
import { existsSync, statSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { findChromium } from './chromium.mjs'

export const root = fileURLToPath(new URL('..', import.meta.url))

/** Prints what the user can do, and exits with an error. */
export function giveUp(advice) {
  console.error(advice)
  process.exit(1)
}

/** Runs a shell command. Resolves to its output and whether it succeeded. */
export function run(command, { env, cwd = root } = {}) {
  return new Promise((resolve) => {
    const child = spawn(command, {
      cwd,
      env: { ...process.env, EXPO_NO_TELEMETRY: '1', FORCE_COLOR: '0', ...env },
      shell: true,
      stdio: ['ignore', 'pipe', 'pipe'],
    })
    let output = ''
    for (const stream of [child.stdout, child.stderr]) stream.setEncoding('utf8').on('data', (text) => (output += text))
    child.on('close', (code) => resolve({ ok: code === 0, output }))
  })
}

export function checkNode() {
  const [major, minor] = process.versions.node.split('.').map(Number)
  if (major < 20 || (major === 20 && minor < 19)) {
    giveUp(
      `Quillory needs Node.js 20.19 or newer, this is ${process.versions.node}. Install it from https://nodejs.org.`,
    )
  }
}

const changedAt = (file) => statSync(new URL(`../${file}`, import.meta.url), { throwIfNoEntry: false })?.mtimeMs ?? 0

const isOffline = ({ output }) => /ENOTFOUND|EAI_AGAIN|ECONN|ETIMEDOUT|ENETUNREACH/.test(output)

/** Installs the packages if package-lock.json has changed since the last installation, or if there was none. */
export async function installPackages() {
  if (changedAt('node_modules/.package-lock.json') >= changedAt('package-lock.json')) return
  console.log('Installing packages, this takes about a minute …')
  // Ping the registry first: without a network, `npm install` would retry for minutes.
  const ping = await run('npm ping --fetch-retries=0')
  const result = isOffline(ping) ? ping : await run('npm install --no-save --no-audit --no-fund')
  if (result.ok) return
  giveUp(
    isOffline(result)
      ? 'The packages could not be downloaded. Connect this machine to the network and try again.'
      : `${result.output}\nThe packages could not be installed. The lines above say why.`,
  )
}

/** The tests use a browser of this machine. If there is none, installs one on Debian and asks for one elsewhere. */
export async function installChromium() {
  if (findChromium()) return
  if (process.getuid?.() === 0 && existsSync('/etc/debian_version')) {
    console.log('Installing Chromium …')
    const install = 'apt-get install -y chromium-headless-shell || apt-get install -y chromium'
    // Install even if `apt-get update` fails: it does so if any of the package sources can't be read.
    const { ok, output } = await run(`apt-get update; ${install}`, {
      env: { DEBIAN_FRONTEND: 'noninteractive' },
    })
    if (!ok) console.error(output)
  }
  if (!findChromium()) {
    giveUp('The browser tests need Chromium or Chrome. Install one, or name its program in CHROMIUM, and try again.')
  }
}
