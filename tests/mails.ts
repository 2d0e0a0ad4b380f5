import { existsSync, readdirSync, readFileSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import { expect } from 'vitest'

/** Waits for a message to somebody in this data folder, and takes it out. */
export async function readMail(folder: string, to: string, kind: 'mails' | 'sms' | 'phones' = 'mails') {
  const place = join(folder, kind)
  const find = () => (existsSync(place) ? readdirSync(place).find(name => name.includes(to)) : undefined)
  await expect.poll(find).toBeTruthy()
  const mail = join(place, find()!)
  const text = readFileSync(mail, 'utf8')
  rmSync(mail)
  return { text, code: /\b\d{6}\b/.exec(text)?.[0] ?? '', token: /[\w-]{43}/.exec(text)?.[0] ?? '' }
}
