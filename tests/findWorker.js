// What `inWorker` starts in tests, which run the sources. To load Vite for each worker would take most of its time, so they are built
// once, and again when something has changed.
import { createHash } from 'node:crypto'
import { existsSync, readdirSync, renameSync, rmSync, statSync } from 'node:fs'
import { join, resolve } from 'node:path'

const folder = '.cache/workers'

/** Before the unit tests begin: while its worker is built, whatever has only some seconds would run out of them. */
export const setup = () => findWorker().then(() => {})

/** The file of the program. */
export async function findWorker() {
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
    try {
      renameSync(draft, built)
    } catch {
      rmSync(draft, { recursive: true }) // another one was faster
    }
    // Others may still run what they have built lately.
    for (const name of readdirSync(folder))
      if (Date.now() - statSync(join(folder, name)).mtimeMs > 3_600_000)
        rmSync(join(folder, name), { recursive: true, force: true })
  }
  return resolve(built, 'worker.js')
}
