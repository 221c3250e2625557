import { createHash } from 'node:crypto'
import { existsSync, readdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { giveUp, root, run } from './prepare.mjs'

const target = join(root, 'dist-web')
const stamp = join(target, '.built-from')

/** A hash of all files and settings that the browser build depends on */
function fingerprint() {
  const hash = createHash('sha256')
  const files = readdirSync(root).filter((name) =>
    /^(index\.ts|(app|package-lock|tsconfig)\.json|.*\.config\.js|\.env.*)$/.test(name),
  )
  const sources = readdirSync(join(root, 'src'), { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile() && !entry.name.includes('.test.') && !entry.parentPath.endsWith('testing'))
    .map((entry) => join(entry.parentPath, entry.name))
  for (const file of [...files.map((name) => join(root, name)), ...sources].sort()) {
    hash.update(file).update(readFileSync(file))
  }
  for (const name of Object.keys(process.env).sort()) {
    if (name.startsWith('EXPO_PUBLIC_')) hash.update(`${name}=${process.env[name]}`)
  }
  return hash.digest('hex')
}

/** Builds the browser app into dist-web/, unless its sources haven't changed since the last build. */
export default async function buildWeb() {
  const sources = fingerprint()
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === sources) return
  console.log('Building the browser app …')
  const fresh = join(root, '.cache', `web-${process.pid}`)
  const { ok, output } = await run(`npx expo export --platform web --output-dir "${fresh}"`)
  if (!ok) {
    rmSync(fresh, { recursive: true, force: true })
    giveUp(`${output}\nThe browser app could not be built. The lines above say why.`)
  }
  // Expo 57 loads the script that later screens share at the start, which delays the first screen. Here the page only
  // names it, and src/platform/laterScripts.web.ts loads it when needed. Remove when Expo can load it later by itself.
  const page = join(fresh, 'index.html')
  const shared = /<script src="([^"]*__common[^"]*)" defer>/
  writeFileSync(page, readFileSync(page, 'utf8').replace(shared, '<script data-shared-script="$1">'))
  writeFileSync(join(fresh, '.built-from'), sources)
  rmSync(target, { recursive: true, force: true })
  renameSync(fresh, target)
}

if (process.argv[1] === fileURLToPath(import.meta.url)) await buildWeb()
