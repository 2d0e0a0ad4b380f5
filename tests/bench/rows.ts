import type { RecordOf } from '#common/core/records.ts'
import { letMembersUseCrm, openCalls } from '#tests/benchCalls.ts'
import type { Piece } from '#tests/openBench.ts'

/** Somebody takes over the customers of an older system, each with a number, an address, and two properties of the team's own. */
const measureRows: Piece = async ({ server, count, report }) => {
  await letMembersUseCrm(server.address)
  const call = openCalls(server.address, 'ada')
  const ask = async <Answer>(name: string, input: object) =>
    (JSON.parse(await call('POST', `/functions/${name}`, input)) as { data: Answer }).data
  for (const name of ['Branch', 'Since'])
    await ask('configureProperty', { name, key: name.toLowerCase(), type: 'text', target: 'CUSTOMER', publish: true })

  const rows = Array.from({ length: count(3000) }, (_, at) =>
    [
      at,
      `Client ${at}`,
      `+90532${1_000_000 + at}`,
      `client-${at}@example.com`,
      `Branch ${at % 9}`,
      1990 + (at % 30),
    ].join(),
  )
  const form = new FormData()
  form.set('purpose', 'workspace_import')
  form.set('file', new Blob([['No,Name,Phone,Mail,Branch,Since', ...rows].join('\n')]), 'clients.csv')
  const headers = { authorization: 'Bearer ada', 'x-workspace-id': 'workspace' }
  const sent = await fetch(`${server.address}/api/uploads`, { method: 'POST', body: form, headers })
  const { storage_key } = (await sent.json()) as { storage_key: string }
  const { id } = await ask<RecordOf<'CrmImport'>>('startCrmImport', {
    name: 'Clients',
    format: 'CUSTOMERS',
    source: 'Older system',
    file_name: 'clients.csv',
    storage_key,
    columns: ['external_id', 'name', 'phone', 'email', 'own_branch', 'own_since'],
    constants: { kind: 'COMPANY' },
  })
  const until = async (isOver: (run: RecordOf<'CrmImport'>) => boolean) => {
    for (;;) {
      const [run] = JSON.parse(await call('POST', '/entities/CrmImport/filter', { query: { id } }))
      if (isOver(run)) return run as RecordOf<'CrmImport'>
      await new Promise(later => setTimeout(later, 100))
    }
  }
  const { ready_count } = await until(({ status }) => status !== 'READING')
  if (ready_count !== rows.length) throw new Error(`Of ${rows.length} rows only ${ready_count} can be accepted.`)
  const start = performance.now()
  await ask('acceptImportRows', { import_id: id, evidence: 'Checked' })
  const { decided_count } = await until(({ accepting }) => !accepting)
  if (decided_count !== rows.length) throw new Error(`Of ${rows.length} rows only ${decided_count} were accepted.`)
  report('rows of an import accepted in a second', (1000 * rows.length) / (performance.now() - start), '')
}
export default measureRows
