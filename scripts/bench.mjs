import { spawnSync } from 'node:child_process'
import buildWeb from './build-web.mjs'
import { checkNode, installChromium, installPackages, root } from './prepare.mjs'

checkNode()
await Promise.all([installPackages(), installChromium()])
await buildWeb()
const { status } = spawnSync(process.execPath, ['--import', 'tsx', 'bench/run.ts'], { cwd: root, stdio: 'inherit' })
process.exit(status ?? 1)
