import { existsSync, readFileSync } from 'node:fs'
import { join } from 'node:path'

const startPage = join(import.meta.dirname, '../client/index.html')

/** The build gives its start page a name. Vite's page has none. */
export const [, build = ''] =
  /data-build="(\w+)"/.exec(existsSync(startPage) ? readFileSync(startPage, 'utf8') : '') ?? []
