import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, onTestFinished, test } from 'vitest'
import { type Server, startServer } from '#tests/app.ts'

async function post(server: Server, path: string, body: object) {
  const headers = { authorization: 'Bearer ada', 'x-workspace-id': 'workspace', 'content-type': 'application/json' }
  const response = await fetch(`${server.address}/api${path}`, { method: 'POST', headers, body: JSON.stringify(body) })
  if (!response.ok) throw new Error(await response.text())
  return response.json()
}

test(
  'a server that is killed in the middle of edits keeps all that it has confirmed, and stores nothing twice',
  { timeout: 60_000 },
  async () => {
    const DATA_DIR = mkdtempSync(join(tmpdir(), 'ririda-'))
    onTestFinished(() => rmSync(DATA_DIR, { recursive: true, maxRetries: 20 }))
    const first = await startServer({ DATA_DIR })
    await post(first, '/entities/List', { id: 'plans', name: 'Plans', space_id: 'studio' })
    const edit = (server: Server, mutation_id: string, operation: string, patch: object) =>
      post(server, '/tasks/tent/edits', {
        mutation_id,
        operation,
        patch,
        workspace_id: 'workspace',
        base_revision: 'unobserved',
        base_snapshot: {},
        base_site: 'current',
      })
    await edit(first, 'new', 'create', { title: 'Tent', list_id: 'plans' })

    const people = Array.from({ length: 100 }, (_, index) => `${index}@example.com`)
    const follow = (server: Server, email: string) => edit(server, email, 'update', { followers: [email] })
    const confirmed: string[] = []
    const sent = people.map(async email => {
      await follow(first, email)
      if (confirmed.push(email) === 30) await first.stop('SIGKILL')
    })
    await Promise.allSettled(sent)
    expect(confirmed.length).toBeLessThan(people.length)

    const second = await startServer({ DATA_DIR })
    onTestFinished(() => second.stop())
    const find = (kind: string, query: object) => post(second, `/entities/${kind}/filter`, { query, limit: 1000 })
    const [kept] = await find('Task', { id: 'tent' })
    expect(kept.followers).toEqual(expect.arrayContaining(confirmed))

    // The browser sends again whatever it has no answer to, and with several tabs also what it has.
    await Promise.all(people.map(email => follow(second, email)))
    const [task] = await find('Task', { id: 'tent' })
    expect(task.followers.toSorted()).toEqual(people.toSorted())
    expect(await find('ActivityLog', { task_id: 'tent', field: 'followers' })).toHaveLength(people.length)
  },
)
