import { existsSync, readdirSync, readFileSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import { vi } from 'vitest'

/** Waits for a message that a server without a provider keeps in its folder, and takes it out. `to` is how the address ends. */
export async function takeMessage(dataFolder: string, kind: 'mails' | 'sms', to: string) {
  const folder = join(dataFolder, kind)
  const find = () => existsSync(folder) && readdirSync(folder).findLast(name => name.endsWith(`${to}.txt`))
  const path = join(folder, await vi.waitUntil(find, { timeout: 20_000 }))
  const text = readFileSync(path, 'utf8')
  rmSync(path)
  return text
}

export const takeCode = async (...where: Parameters<typeof takeMessage>) =>
  /\b\d{6}\b/.exec(await takeMessage(...where))![0]
