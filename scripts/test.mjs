// `npm test` runs all steps, and `npm test -- unit lint` only the given ones. `npm test -- browser contacts` runs the
// browser tests whose file names contain "contacts".
import { cpSync, mkdtempSync, readdirSync, rmSync, symlinkSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join, relative } from 'node:path'
import { checkNode, giveUp, installChromium, installPackages, root, run } from './prepare.mjs'

const temp = mkdtempSync(join(tmpdir(), 'quillory-'))
process.on('exit', () => rmSync(temp, { recursive: true, force: true }))

const bundles = (system) =>
  run(`npx expo export --platform ${system} --output-dir "${join(temp, system)}"`, {
    env: { EXPO_PUBLIC_SERVER_URL: 'https://quillory.example' },
  })

const steps = {
  types: () => run('npx tsc --noEmit'),
  lint: () => run('npm run lint'),
  format: () => run('npx oxfmt --check'),
  // Without --forceExit, timers that libraries leave running would keep Jest from exiting.
  unit: () => run(`npx jest --ci --forceExit --passWithNoTests ${files}`),
  web: () => run('node scripts/build-web.mjs'),
  ios: () => bundles('ios'),
  android: () => bundles('android'),
  native: generateNativeProjects,
  browser: () => run(`npx playwright test --reporter=dot ${files}`),
}

/** Generates the Xcode and Android projects in a copy of the repository, to leave no files in this one. */
async function generateNativeProjects() {
  const copy = join(temp, 'native')
  const isOurs = (file) => !/^(node_modules|\.git|\.cache|\.expo|dist-web|ios|android)$/.test(relative(root, file))
  cpSync(root, copy, { recursive: true, filter: isOurs })
  symlinkSync(join(root, 'node_modules'), join(copy, 'node_modules'), 'junction')
  const env = { CI: '1', SENTRY_ORG: 'quillory', SENTRY_PROJECT: 'phones' }
  const generated = await run('npx expo prebuild --no-install', { cwd: copy, env })
  return generated.ok ? run('node scripts/check-native.mjs', { cwd: copy }) : generated
}

let passed = 0
let failed = 0

/** Runs a step, prints its result, and counts its tests. A step without tests counts as one. */
async function check(name) {
  const start = Date.now()
  const { ok, output } = await steps[name]()
  const count = (word) => Number(output.match(new RegExp(`^(?:Tests:.*?|\\s+)(\\d+) ${word}`, 'm'))?.[1] ?? 0)
  passed += count('passed') || Number(ok)
  failed += count('failed') || Number(!ok)
  console.log(`${ok ? '✓' : '✗'} ${name} ${Math.round((Date.now() - start) / 1000)} s`)
  if (!ok) console.log(output)
}

const named = process.argv.slice(2)
const words = named.filter((word) => !(word in steps))
const files = words.join(' ')
const chosen = Object.keys(steps).filter((name) => !named.length || named.includes(name))

const testFiles = { unit: [...testsIn('src'), ...testsIn('local-service')], browser: testsIn('e2e') }
const isKnown = (word) => chosen.some((step) => testFiles[step]?.some((file) => file.includes(word)))

function testsIn(folder) {
  return readdirSync(join(root, folder), { recursive: true })
    .filter((file) => /\.test\.tsx?$/.test(file))
    .map((file) => `${folder}/${file}`)
}

checkNode()
const unknown = words.find((word) => !isKnown(word))
if (unknown)
  giveUp(`No step and none of its test files is called “${unknown}”. The steps are ${Object.keys(steps).join(', ')}.`)
await Promise.all([installPackages(), chosen.includes('browser') && installChromium()])
await Promise.all(chosen.filter((name) => name !== 'browser').map(check))
// Run the browser tests after all other steps: on a busy machine they are slow and unreliable.
if (chosen.includes('browser')) await check('browser')

console.log(`${passed} passed, ${failed} failed`)
process.exit(failed ? 1 : 0)
