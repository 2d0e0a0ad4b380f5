import type { RunRow } from '#server/automations/queries.ts'
import { actionAt, pathAfter } from '#server/automations/runner/actionPaths.ts'
import type { RunState } from '#server/automations/runner/runState.ts'
import { stateOf } from '#server/automations/shared/aboutRecords.ts'
import { findStep } from '#server/automations/shared/steps.ts'
import type { Changing } from '#server/core/feature.ts'

/** The step that gives a record another stage or status. */
export const MOVES = 'change_record_state'

/** Conditions on that. A rule that asks for it after a wait knows what it does. */
export const asksState = /^(lead|deal|ticket)\.(status|stage_id)$/

/**
 * Whether the next steps, up to a decision or another wait, are only right where the record stood: they move it, or write to a customer
 * because of where their ticket stands.
 */
function hangsOnState({ rule: { actions_json: actions }, event, at }: RunState) {
  const meant = event.type === 'crm.ticket.status_changed' ? [MOVES, 'email_customer', 'text_customer'] : [MOVES]
  for (let path = at; path; path = pathAfter(actions, path)) {
    const { type } = actionAt(actions, path)!
    if (meant.includes(type)) return true
    if (type === 'branch' || 'isOnlyWay' in (findStep(type) ?? {})) return false
  }
  return false
}

/** Whether somebody has moved the record while the run waited, so that its next steps are not meant for it any more. */
export async function isMovedOn(c: Changing, { workspace, doc }: Pick<RunRow, 'workspace' | 'doc'>) {
  if (!doc.state || !hangsOnState(doc)) return false
  return (await stateOf(c.systemIn(workspace), doc.event)) !== doc.state
}
