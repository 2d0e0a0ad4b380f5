import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, onTestFinished, test } from 'vitest'
import { type Server, startServer } from '#tests/app.ts'
import { taskEdit } from '#tests/taskEdit.ts'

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
    const edit = (server: Server, mutation_id: string, patch: object, operation?: 'create') =>
      post(server, '/tasks/tent/edits', { ...taskEdit(patch, operation), mutation_id })
    await edit(first, 'new', { title: 'Tent', list_id: 'plans' }, 'create')

    const fields = Array.from({ length: 100 }, (_, index) => `field-${index}`)
    const fill = (server: Server, field: string) => edit(server, field, { custom_fields_values: { [field]: 1 } })
    const confirmed: string[] = []
    const sent = fields.map(async field => {
      await fill(first, field)
      if (confirmed.push(field) === 30) await first.stop('SIGKILL')
    })
    await Promise.allSettled(sent)
    expect(confirmed.length).toBeLessThan(fields.length)

    const second = await startServer({ DATA_DIR })
    onTestFinished(() => second.stop())
    const find = (kind: string, query: object) => post(second, `/entities/${kind}/filter`, { query, limit: 1000 })
    const [kept] = await find('Task', { id: 'tent' })
    expect(Object.keys(kept.custom_fields_values)).toEqual(expect.arrayContaining(confirmed))

    // The browser sends again whatever it has no answer to, and with several tabs also what it has.
    await Promise.all(fields.map(field => fill(second, field)))
    const [task] = await find('Task', { id: 'tent' })
    expect(Object.keys(task.custom_fields_values).toSorted()).toEqual(fields.toSorted())
    expect(await find('ActivityLog', { task_id: 'tent', field: 'custom_fields_values' })).toHaveLength(fields.length)
  },
)
