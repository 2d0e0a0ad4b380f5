import { spawn } from 'node:child_process'
import { randomUUID } from 'node:crypto'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { isWorker, type Place } from '#server/assistant/voice/attendance.ts'
import { makeLink, takeLink } from '#server/core/accounts/links.ts'
import type { Changing } from '#server/core/feature.ts'
import type { Working } from '#server/core/jobs/jobs.ts'
import type { Settings } from '#server/core/settings.ts'

const PURPOSE = 'meeting-browser'
const START_MS = 60_000
const LOOK_MS = 10_000

/** They end with this process. */
const running = new Set<() => unknown>()
process.on('exit', () => running.forEach(end => end()))

/** Its address holds a token that works once: others on this machine may see how a program was started. */
export const takePlace = async (c: Pick<Changing, 'queries'>, token: string) =>
  JSON.parse(await takeLink(c.queries, PURPOSE, token)) as Place & { browser: string }

/** Opens the page that goes to a meeting, in a browser that nobody sees, and ends it when it is needed no more. */
export const startMeetingBrowser =
  ({ CHROMIUM, ADDRESS }: Settings) =>
  async (place: Place, { change }: Working) => {
    if (!CHROMIUM) return
    const browser = randomUUID()
    const token = await change(({ queries }) =>
      makeLink(queries, PURPOSE, JSON.stringify({ ...place, browser }), new Date(Date.now() + START_MS)),
    )
    const profile = await mkdtemp(join(tmpdir(), 'ririda-meeting-'))
    const program = spawn(
      CHROMIUM,
      [
        '--headless=new',
        '--disable-gpu',
        '--no-first-run',
        '--autoplay-policy=no-user-gesture-required',
        // Nobody looks at the page, and it goes on all the same.
        '--disable-background-timer-throttling',
        '--disable-renderer-backgrounding',
        ...(process.getuid?.() === 0 ? ['--no-sandbox'] : []),
        `--user-data-dir=${profile}`,
        `${ADDRESS}/__orlek_worker#${token}`,
      ],
      { stdio: 'ignore', detached: true }, // with a group of its own: it may be a script that starts the real one
    )
    const started = Date.now()
    const looking = setInterval(() => {
      if (Date.now() < started + START_MS) return
      change(c => isWorker(c, place, browser))
        .then(isNeeded => isNeeded || end())
        .catch(() => {}) // it looks again
    }, LOOK_MS)
    const end = () => program.pid && process.kill(-program.pid, 'SIGKILL')
    function tidy() {
      clearInterval(looking)
      running.delete(end)
      rm(profile, { recursive: true, force: true, maxRetries: 5 }).catch(() => {}) // the system empties that folder, too
    }
    running.add(end)
    program.on('exit', tidy)
    program.on('error', error => {
      console.error('The browser for meetings did not start:', error.message)
      tidy()
    })
  }
