import { spawn } from 'node:child_process'
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { findPort } from '#tests/findPort.ts'

/** Who has calendars there. */
export const calendarKey = { apple_id: 'ada@icloud.example', app_password: 'only-for-this-calendar' }

/** A CalDAV server of this machine, with one empty calendar: the package `radicale` of Debian and Ubuntu. */
export async function startCalendarServer() {
  const folder = mkdtempSync(join(tmpdir(), 'calendars-'))
  const { apple_id, app_password } = calendarKey
  writeFileSync(join(folder, 'people'), `${apple_id}:${app_password}\n`)
  mkdirSync(join(folder, 'kept'))
  const address = `http://127.0.0.1:${await findPort()}`
  const settings = {
    server: { hosts: address.slice(7) },
    auth: { type: 'htpasswd', htpasswd_filename: join(folder, 'people'), htpasswd_encryption: 'plain', delay: 0 },
    storage: { filesystem_folder: join(folder, 'kept') },
    web: { type: 'none' },
  }
  const text = Object.entries(settings).map(([part, values]) =>
    [`[${part}]`, ...Object.entries(values).map(([name, value]) => `${name} = ${value}`)].join('\n'),
  )
  writeFileSync(join(folder, 'config'), text.join('\n\n'))
  const server = spawn('radicale', ['--config', join(folder, 'config')], { stdio: 'ignore' })
  const failed = new Promise<never>((_, reject) => server.once('error', reject))

  const authorization = `Basic ${Buffer.from(`${apple_id}:${app_password}`).toString('base64')}`
  const calendar = `${address}/${encodeURIComponent(apple_id)}/home/`
  const ask = (method: string, name = '', body?: string) =>
    fetch(calendar + encodeURIComponent(name), { method, headers: { authorization }, body })
  const start = async () => {
    for (let attempt = 0; ; attempt++)
      try {
        return await ask('MKCALENDAR')
      } catch (error) {
        if (attempt === 100) throw error
        await new Promise(later => setTimeout(later, 100))
      }
  }
  await Promise.race([start(), failed])

  return {
    address,
    /** What opens it. */
    authorization,
    /** Keeps an event, of which these are the lines, as somebody's telephone does. */
    put: async (uid: string, ...lines: string[]) => {
      const event = ['BEGIN:VCALENDAR', 'VERSION:2.0', 'PRODID:-//Test//EN', 'BEGIN:VEVENT', `UID:${uid}`]
      const text = [...event, 'DTSTAMP:20250101T000000Z', ...lines, 'END:VEVENT', 'END:VCALENDAR', ''].join('\r\n')
      const { status } = await ask('PUT', `${uid}.ics`, text)
      if (status > 299) throw new Error(`The calendar server has answered ${status}.`)
    },
    remove: (uid: string) => ask('DELETE', `${uid}.ics`),
    /** All that it keeps, as one text. */
    read: async () => (await ask('GET')).text(),
    stop: () => {
      server.kill()
      rmSync(folder, { recursive: true, force: true })
    },
  }
}
