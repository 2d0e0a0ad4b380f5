import type { InputOf } from '#common/core/functions.ts'
import type { assignRecord } from '#common/crm/records/page/functions.ts'
import type { Changing } from '#server/core/feature.ts'
import { checkCrmPeople } from '#server/crm/foundation/shared/access/crmPeople.ts'
import { changeRecord } from '#server/crm/records/shared/changeRecord.ts'

/** `checkOwner` refuses somebody who could not open the record. Whoever hands on many asks that once. */
export async function handOn(
  { record_id, revision, owner_email, team_id }: InputOf<typeof assignRecord>,
  c: Changing,
  checkOwner = () => checkCrmPeople(c, [owner_email]),
) {
  const change = async (record: { owner_email: string; team_id?: string | null }) => {
    if (owner_email !== record.owner_email) await checkOwner()
    if (team_id && team_id !== record.team_id) await c.asSystem.get('Team', team_id)
    return { owner_email, ...(team_id !== undefined && { team_id }) }
  }
  await changeRecord(record_id, change, c, revision, 'MANAGE')
  return { record_id }
}
