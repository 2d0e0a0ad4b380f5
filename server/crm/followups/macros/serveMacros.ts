import type * as functions from '#common/crm/followups/functions.ts'
import { applyRule } from '#server/automations/shared/applyRule.ts'
import { on } from '#server/core/access.ts'
import { stale } from '#server/core/errors.ts'
import type { Registry } from '#server/core/feature.ts'
import { id } from '#server/core/inputs.ts'
import { findRequested, listRequested } from '#server/crm/automations/shared/findRequested.ts'
import { recordContext } from '#server/crm/automations/shared/recordContext.ts'
import { macroUnfit } from '#server/crm/followups/errors.ts'

const type = 'crm.ticket.macro_requested'

/** Lets people do with a ticket, in their own name, what somebody has put together for such tickets. */
export function serveMacros(f: Registry<typeof functions>) {
  f.function(
    'listServiceMacros',
    { input: { record_id: id }, access: on('CrmRecord', 'record_id', 'VIEW') },
    async ({ record_id }, c) => ({ macros: await listRequested(type, record_id, c) }),
  )
  f.function(
    'applyServiceMacro',
    {
      input: { record_id: id, macro_id: id, revision: id },
      access: on('CrmRecord', 'record_id', 'EDIT'),
      once: 'MACRO_RUN',
    },
    async ({ record_id, macro_id, revision }, c) => {
      const ticket = await c.get('CrmRecord', record_id)
      const [macro] = await findRequested(type, c, { id: macro_id })
      // It may have changed, or been switched off, since the person has read it.
      if (macro?.record_revision !== revision) throw stale()
      if (ticket.kind !== 'TICKET' || ticket.archived_at) throw macroUnfit()
      const event = { type, actor: c.caller.email, context: recordContext(ticket) } as const
      if (!(await applyRule(c, macro, event, { kind: 'CrmRecord', id: record_id }))) throw macroUnfit()
      return { record_id }
    },
  )
}
