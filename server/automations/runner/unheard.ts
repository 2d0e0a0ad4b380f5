import { forgetRun, keepRun, type RunRow } from '#server/automations/queries.ts'
import type { About } from '#server/automations/shared/events.ts'
import type { Changing } from '#server/core/feature.ts'

export const mayRead = async (person: Changing, { kind, id }: Pick<About, 'kind' | 'id'>) =>
  (await person.list(kind, { query: { id } })).length > 0

/** The person of a run may not read what it is about. They hear nothing of it, unless they know that there is such a thing. */
export async function leaveUnheard(c: Changing, run: RunRow, person: Changing | undefined) {
  const { within } = run.doc.about ?? {}
  if (!person || !within || !(await mayRead(person, within))) return forgetRun(c.queries, run.id)
  const unseen = { person: person.caller.email, field: within.name }
  keepRun(c.queries, run, { status: 'SKIPPED', doc: { ...run.doc, at: null, reasons: [], unseen } })
}
