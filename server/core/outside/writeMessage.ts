import { mkdir, rename, writeFile } from 'node:fs/promises'
import { join } from 'node:path'

/** Keeps a message in a folder instead of sending it. Its name begins with the time, so the newest stands last. */
export async function writeMessage(dataFolder: string, kind: 'mails' | 'sms' | 'phones', to: string, text: string) {
  const folder = join(dataFolder, kind)
  const id = crypto.randomUUID() // somebody can get two in the same moment
  const name = `${new Date().toISOString().replaceAll(':', '-')} ${to.replace(/[^\w.@+-]/g, '_')} ${id.slice(0, 8)}.txt`
  await mkdir(folder, { recursive: true })
  const unfinished = join(dataFolder, `message-${id}`)
  await writeFile(unfinished, text, { mode: 0o600 })
  await rename(unfinished, join(folder, name)) // who looks into the folder finds whole messages
}
