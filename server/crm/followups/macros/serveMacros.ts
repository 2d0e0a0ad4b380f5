import type * as functions from '#common/crm/followups/functions.ts'
import { applyRule } from '#server/automations/shared/applyRule.ts'
import { reachesSteps } from '#server/automations/shared/reachesSteps.ts'
import { MOST_RULES } from '#server/automations/shared/ruleQuota.ts'
import { on } from '#server/core/access.ts'
import { stale } from '#server/core/errors.ts'
import type { Reading, Registry } from '#server/core/feature.ts'
import { id } from '#server/core/inputs.ts'
import { recordContext } from '#server/crm/automations/shared/recordContext.ts'
import { macroUnfit } from '#server/crm/followups/errors.ts'

const type = 'crm.ticket.macro_requested'

/** What the caller may do all of: a macro is there for nobody else. */
async function findMacros(c: Reading, only: { id?: string } = {}) {
  const query = { event: type, is_active: true, approval_status: 'APPROVED', scope_type: 'WORKSPACE', ...only } as const
  const macros = await c.asSystem.list('AutomationRule', { query, sort: 'name', limit: MOST_RULES })
  const isOpen = await Promise.all(macros.map(({ actions_json }) => reachesSteps(actions_json, c)))
  return macros.filter((_, at) => isOpen[at])
}

/** Lets people do with a ticket, in their own name, what somebody has put together for such tickets. */
export function serveMacros(f: Registry<typeof functions>) {
  f.function(
    'listServiceMacros',
    { input: { record_id: id }, access: on('CrmRecord', 'record_id', 'VIEW') },
    async ({ record_id }, c) => {
      const mayApply = await c.holds('CrmRecord', record_id, 'EDIT')
      const macros = mayApply ? await findMacros(c) : []
      return {
        macros: macros.map(({ id, name, record_revision, actions_json }) => ({
          id,
          name,
          revision: record_revision,
          actions: actions_json,
        })),
      }
    },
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
      const [macro] = await findMacros(c, { id: macro_id })
      // It may have changed, or been switched off, since the person has read it.
      if (macro?.record_revision !== revision) throw stale()
      if (ticket.kind !== 'TICKET' || ticket.archived_at) throw macroUnfit()
      const event = { type, actor: c.caller.email, context: recordContext(ticket) } as const
      if (!(await applyRule(c, macro, event, { kind: 'CrmRecord', id: record_id }))) throw macroUnfit()
      return { record_id }
    },
  )
}
