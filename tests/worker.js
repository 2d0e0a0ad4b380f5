// What `inWorker` starts in tests, which run the sources. To load Vite for each worker would take most of its time, so they are built
// once, and again when something has changed.
import { createHash } from 'node:crypto'
import { existsSync, readdirSync, renameSync, rmSync, statSync } from 'node:fs'
import { join } from 'node:path'

const folder = '.cache/workers'
const hash = createHash('sha256')
for (const side of ['common', 'server', 'tests'])
  for (const name of readdirSync(side, { recursive: true, encoding: 'utf8' }))
    if (/(?<!\.test)\.(ts|js)$/.test(name)) {
      const { mtimeMs, size } = statSync(join(side, name))
      hash.update(`${side}/${name} ${mtimeMs} ${size}\n`)
    }
const built = join(folder, hash.digest('hex').slice(0, 16))

if (!existsSync(built)) {
  const { build } = await import('vite')
  const draft = `${built}-${process.pid}`
  await build({
    configFile: false,
    logLevel: 'error',
    build: { ssr: 'tests/worker.ts', outDir: draft, target: 'node20', sourcemap: true },
  })
  const old = readdirSync(folder).filter(name => !name.includes('-'))
  try {
    renameSync(draft, built) // whoever is first wins
    for (const name of old) rmSync(join(folder, name), { recursive: true, force: true })
  } catch {
    rmSync(draft, { recursive: true })
  }
}
await import(`../${built}/worker.js`)
