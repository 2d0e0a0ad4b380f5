import { levels } from '#common/access/reach.ts'
import type { Reading } from '#server/core/feature.ts'
import { type Belonging, mayReach } from '#server/core/records/belonging.ts'

/** What decides what the caller may do with a task that they can see. */
export async function standingOn({ check, caller }: Pick<Reading, 'check' | 'caller'>, taskId: string) {
  const row = (await check('Task', taskId, 'VIEW')) as Belonging
  // Being named on a task lets people see it, and gives them no level where it lies.
  const level = levels.findLast(level => mayReach(caller, { ...row, readers: null }, level))
  const isReadOnly = !!row.place && caller.readOnly.has(row.place)
  return { email: caller.email, permissions: caller.permissions, level, isReadOnly }
}
