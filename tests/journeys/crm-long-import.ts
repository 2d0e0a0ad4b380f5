/*
 * Imports a file of customers while the server is stopped twice, and counts at the end that each
 * came in once. The file is uploaded, read into rows that are ready, and accepted; `readRun` tells
 * how far the import is. `restart` replaces `server` but keeps `settings`, so the next process
 * finds the same data folder and has to go on from what was stored there.
 */
import { expect, onTestFinished, test } from 'vitest'
import type { RecordOf } from '#common/core/records.ts'
import { startServer } from '#tests/app.ts'
import { makeFolder } from '#tests/journey.ts'

/** `CUSTOMERS=20000 npm test -- crm-long-import` tries it with as many as an older system has. */
const count = Number(process.env.CUSTOMERS ?? 1000)

test(
  'the customers of an older system come in once each, though servers stop while they are read and accepted',
  async () => {
    const settings = { DATA_DIR: makeFolder(), PORT: '0', PREVIEW_ACCOUNTS: '*' }
    let server = await startServer(settings)
    // The arrow function reads `server` when the test is over, so it stops the process of the last
    // restart and not the first one.
    onTestFinished(() => server.stop())
    const headers = { authorization: 'Bearer ada', 'x-workspace-id': 'workspace' }
    // The address is read at each call, since a restart may change it. The key comes from the
    // path, as in `request.functions.startCrmImport`, so a second POST to the same path would
    // count as a repetition of the first. A form gets no content type here, because `fetch` has to
    // set it together with the boundary.
    async function ask(path: string, body?: object | FormData) {
      const isForm = body instanceof FormData
      const answer = await fetch(`${server.address}/api${path}`, {
        method: body ? 'POST' : 'GET',
        headers: {
          ...headers,
          'idempotency-key': `request${path.replaceAll('/', '.')}`,
          ...(body && !isForm && { 'content-type': 'application/json' }),
        },
        body: isForm ? body : body && JSON.stringify(body),
      })
      return answer.json()
    }
    const rows = Array.from({ length: count }, (_, at) => `${at},Customer ${at},c${at}@example.com`)
    const form = new FormData()
    form.set('purpose', 'workspace_import')
    form.set('file', new Blob([['Kd-Nr,Firma,Mail', ...rows].join('\n')]), 'customers.csv')
    const { storage_key } = await ask('/uploads', form)
    const { data: begun } = await ask('/functions/startCrmImport', {
      name: 'Old customers',
      format: 'CUSTOMERS',
      source: 'Old CRM',
      file_name: 'customers.csv',
      storage_key,
      columns: ['external_id', 'name', 'email'],
      constants: { kind: 'COMPANY' },
    })
    const readRun = (): Promise<RecordOf<'CrmImport'>> => ask(`/entities/CrmImport/${begun.id}`)
    // Grows with the number of rows: 1000 customers give each poll 100 × 1000 + 120,000 = 220,000
    // ms.
    const waiting = { timeout: 100 * count + 120_000 }
    // Makes a question for `expect.poll`; with 1000 customers, a part of 0.3 is reached at 300
    // rows. A count that is not there yet is taken as 0.
    const isAt = (field: 'ready_count' | 'decided_count', part: number) => async () =>
      ((await readRun())[field] ?? 0) >= count * part
    const restart = async (signal: 'SIGKILL' | 'SIGTERM') => {
      await server.stop(signal)
      server = await startServer(settings)
    }
    await expect.poll(isAt('ready_count', 0.3), waiting).toBe(true)
    // SIGKILL cannot be caught, so the process gets no chance to put anything in order; SIGTERM
    // below can be handled.
    await restart('SIGKILL')
    await expect.poll(async () => (await readRun()).status, waiting).toBe('OPEN')
    expect(await readRun()).toMatchObject({ total: count, ready_count: count })

    await ask('/functions/acceptImportRows', { import_id: begun.id, evidence: 'Checked' })
    await expect.poll(isAt('decided_count', 0.5), waiting).toBe(true)
    await restart('SIGTERM')
    await expect.poll(isAt('decided_count', 1), waiting).toBe(true)
    const sources: Record<string, number> = await ask('/entities/CrmLinkedSource/count', { field: 'source' })
    // An exact comparison: a row that was taken in twice would raise the number, and a lost one
    // would lower it.
    expect(sources).toEqual({ 'Old CRM': count })
    const kinds: Record<string, number> = await ask('/entities/CrmCustomer/count', { field: 'kind' })
    expect(kinds).toEqual({ COMPANY: count })
  },
  400 * count + 240_000,
)
