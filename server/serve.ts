import { once } from 'node:events'
import { createServer } from 'node:net'
import { join, resolve } from 'node:path'
import { openDatabase } from '#server/core/database/database.ts'
import { openDoor } from '#server/core/door/door.ts'
import { serveClient } from '#server/core/door/http.ts'
import type { Feature } from '#server/core/feature.ts'
import { readSettings, type Settings } from '#server/core/settings.ts'
import { firstStart } from '#server/firstStart.ts'

const features = import.meta.glob<Feature>(['./**/feature.ts', '!./core/*'], { import: 'default', eager: true })
import.meta.glob('./**/copy.ts', { eager: true })

/** Starts the server with the settings of this environment. Answers where it listens, and how to end it. */
export async function serve(environment: NodeJS.ProcessEnv) {
  const settings = readSettings(environment)
  await checkPort(settings) // before all else: mostly it is this server itself that already runs
  const folder = resolve(settings.DATA_DIR, 'database')
  const database = await openDatabase(folder, settings.DATABASE_URL).catch(error =>
    explain(error, 'The database can not be opened', settings.DATABASE_URL ? 'DATABASE_URL' : 'DATA_DIR'),
  )
  const door = openDoor(database, Object.values(features), settings)
  await firstStart(door, settings)
  serveClient(door, join(import.meta.dirname, '../client'), door.pageSources)
  const address = await door.listen({ port: settings.PORT, host: settings.HOST })
  return { address, settings, close: () => door.close() }
}

async function checkPort({ PORT, HOST }: Settings) {
  const probe = createServer()
  try {
    await once(probe.listen(PORT, HOST), 'listening')
  } catch (error) {
    explain(error, `The server can not listen at ${HOST}, port ${PORT}`, 'PORT and HOST')
  }
  await new Promise(resolve => probe.close(resolve))
}

/** Puts what the system says into a sentence. Errors without a code have one already. */
function explain(error: unknown, what: string, setting: string): never {
  const { code, message } = error as NodeJS.ErrnoException
  if (!code) throw error
  if (code === 'EADDRINUSE') throw new Error(`${what}: another program does. Stop it, or change ${setting}.`)
  throw new Error(`${what} (${message || code}). Please check ${setting}.`)
}
