import type { Page } from 'playwright-core'
import type { Server, View } from '#tests/app.ts'
import { measureLoad } from '#tests/measureLoad.ts'
import { password } from '#tests/people.ts'

interface Bench {
  server: Server
  /** So many rounds or milliseconds, or fewer in a brief run. */
  count: (all: number) => number
  /** Opens a page for Ada, with an empty cache. */
  visit: (path: string, view?: View) => Promise<Page>
  report: (what: string, value: number, unit: string, aim: { atMost: number }) => void
}

/** For so long the sign-in page says that it has worked, whatever is ready by then. */
const SUCCESS_MS = 700

/** What people wait for when they open Ririda for the first time, with nothing in the browser's cache. */
export default async function measureLoading({ server, visit, count, report }: Bench) {
  const headers = { authorization: 'Bearer ada', 'x-workspace-id': 'workspace', 'content-type': 'application/json' }
  const body = JSON.stringify({ userId: 'bea@example.com' })
  const answer = await fetch(`${server.address}/api/functions/createDM`, { method: 'POST', headers, body })
  const { data } = (await answer.json()) as { data: { channel: { id: string } } }

  for (const [name, path, files, size] of [
    ['sign-in', '/', 10, 145],
    ['Home', '/', 30, 240],
    ['a list', '/ListView?list_id=list-2', 45, 330],
    ['a conversation', `/Chat?channel=${data.channel.id}`, 45, 330],
  ] as const) {
    const page = await visit('about:blank', { person: name === 'sign-in' ? '' : 'ada' })
    const load = await measureLoad(page, path, { rest: count(8000) })
    report(`${name}: files until it is usable`, load.files, '', { atMost: files })
    report(`${name}: scripts until it is usable`, load.size, 'kB', { atMost: size })
    report(`${name}: requests until nothing more loads`, load.requests, '', { atMost: 80 })
  }

  const times: Record<number, number[]> = { 0: [], 120: [] }
  for (let turn = 0; turn < count(5); turn++)
    for (const latency of [0, 120]) {
      const { shown } = await measureLoad(await visit('about:blank'), '/', { latency })
      times[latency]!.push(shown)
    }
  report('Home from a server on this machine', middle(times[0]!), 'ms', { atMost: 800 })
  report('Home from a server 120 ms away', middle(times[120]!), 'ms', { atMost: 2000 })

  const entries: number[] = []
  for (let turn = 0; turn < count(5); turn++) {
    const page = await visit('/', { person: '' })
    await page.getByLabel('Email').fill('bea@example.com')
    await page.getByLabel('Password', { exact: true }).fill(password)
    const start = performance.now()
    await page.keyboard.press('Enter')
    await page.getByRole('heading', { name: /^Good/ }).waitFor()
    entries.push(performance.now() - start - SUCCESS_MS)
  }
  report('from Enter at sign-in to Home, without the pause that shows success', middle(entries), 'ms', { atMost: 800 })
}

const middle = (times: number[]) => times.toSorted((one, other) => one - other)[Math.floor(times.length / 2)]!
