import type { AutomationEventType } from '#common/automations/catalogue/events.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { RequestedRule } from '#common/crm/automations/functions.ts'
import { reachesSteps } from '#server/automations/shared/reachesSteps.ts'
import { MOST_RULES } from '#server/automations/shared/ruleQuota.ts'
import type { Reading } from '#server/core/feature.ts'

/** The rules that people begin by hand, of which the caller may do every step: they are there for nobody else. */
export async function findRequested(event: AutomationEventType, c: Reading, only: { id?: string } = {}) {
  const query = { event, is_active: true, approval_status: 'APPROVED', scope_type: 'WORKSPACE', ...only } as const
  const rules = await c.asSystem.list('AutomationRule', { query, sort: 'name', limit: MOST_RULES })
  const isOpen = await Promise.all(rules.map(({ actions_json }) => reachesSteps(actions_json, c)))
  return rules.filter((_, at) => isOpen[at])
}

export const asRequested = ({
  id,
  name,
  record_revision,
  actions_json,
}: RecordOf<'AutomationRule'>): RequestedRule => ({ id, name, revision: record_revision, actions: actions_json })
