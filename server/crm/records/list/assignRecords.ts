import type { InputOf } from '#common/core/functions.ts'
import type { Records } from '#common/core/records.ts'
import type { assignRecords as asked } from '#common/crm/records/list/functions.ts'
import { Refusal } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { checkCrmPeople } from '#server/crm/foundation/shared/access/crmPeople.ts'
import { handOn } from '#server/crm/records/shared/handOn.ts'

/** A record that is refused keeps nobody from getting the others. */
export async function assignRecords({ rows, owner_email, team_id }: InputOf<typeof asked>, c: Changing) {
  const results: Records['CrmBatch']['results'] = rows.map(({ id }) => ({ record_id: id, committed: false }))
  // In one order for all: two who hand on the same records would wait for each other.
  const inTurn = [...rows.entries()].toSorted(([, one], [, other]) => (one.id < other.id ? -1 : 1))
  let checked: Promise<void> | undefined
  const checkOwner = () => (checked ??= checkCrmPeople(c, [owner_email]))
  for (const [at, { id, revision }] of inTurn) {
    try {
      await handOn({ record_id: id, revision, owner_email, team_id }, c, checkOwner)
      results[at]!.committed = true
    } catch (error) {
      if (!(error instanceof Refusal)) throw error
      results[at]!.code = error.code
    }
  }
  return c.asSystem.create('CrmBatch', { owner_email, team_id, results })
}
