import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { chmodSync, existsSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

const program = '/usr/sbin/pgbouncer'
export const hasPgbouncer = () => existsSync(program)

/** Shares three connections among all who come, one transaction at a time, or gives everybody one of their own. */
export async function startPgbouncer(url: string, { isShared = true } = {}) {
  const { username, searchParams } = new URL(url)
  const folder = mkdtempSync(join(tmpdir(), 'pooler-'))
  chmodSync(folder, 0o777)
  const settings = join(folder, 'settings')
  writeFileSync(
    settings,
    `[databases]
postgres = host=${searchParams.get('host')} user=${username}
[pgbouncer]
unix_socket_dir = ${folder}
auth_type = any
pool_mode = ${isShared ? 'transaction' : 'session'}
default_pool_size = ${isShared ? 3 : 100}
max_client_conn = 500
`,
  )
  // It refuses to be root.
  const own = process.getuid?.() === 0 ? ['-u', 'nobody'] : []
  const pooler = spawn(program, [...own, settings], { stdio: ['ignore', 'ignore', 'pipe'] })
  const gone = once(pooler, 'exit')
  let log = ''
  await new Promise<void>((resolve, reject) => {
    pooler.stderr.on('data', text => {
      log += text
      if (log.includes('process up')) resolve()
    })
    void gone.then(() => reject(new Error(log)))
  })
  return {
    url: `postgres://${username}@localhost:6432/postgres?host=${encodeURIComponent(folder)}&sslmode=disable`,
    async stop() {
      pooler.kill()
      await gone
      rmSync(folder, { recursive: true })
    },
  }
}
