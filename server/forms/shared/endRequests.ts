import type { Changing, Followed } from '#server/core/feature.ts'
import { withdrawRequest } from '#server/forms/shared/withdraw.ts'

/** Whoever is asked to fill in these forms, and has not done so yet. */
export const openRequests = (form_id: string | string[]) =>
  ({ form_id, assignment_type: 'FORM', status: 'PENDING' }) as const

/** Nobody has to fill in what takes no answers any more. */
export async function endRequests(c: Changing, form_id: string | string[]) {
  for (const { id } of await c.asSystem.list('FormAssignment', { query: openRequests(form_id), limit: 100_000 }))
    await withdrawRequest(c, id)
}

export async function followArchive(changes: Followed<'Form'>[], c: Changing) {
  for (const { id, changed } of changes) if (changed.is_archived?.to) await endRequests(c, id)
}
