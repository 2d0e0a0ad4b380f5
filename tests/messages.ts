import { existsSync, readdirSync, readFileSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import { setTimeout as pause } from 'node:timers/promises'

/** Waits for a message that a server without a provider keeps in its folder, and takes it out. `to` is how the address ends. */
export async function takeMessage(dataFolder: string, kind: 'mails' | 'sms', to: string) {
  const folder = join(dataFolder, kind)
  for (const start = Date.now(); Date.now() - start < 15_000; await pause(50)) {
    const name = existsSync(folder) && readdirSync(folder).findLast(name => name.endsWith(`${to}.txt`))
    if (!name) continue
    const text = readFileSync(join(folder, name), 'utf8')
    rmSync(join(folder, name))
    return text
  }
  throw new Error(`Nothing has come to ${to}`)
}

export const takeCode = async (...where: Parameters<typeof takeMessage>) =>
  /\b\d{6}\b/.exec(await takeMessage(...where))![0]
