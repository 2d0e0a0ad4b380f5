import type { ActionParams } from '#common/automations/catalogue/actions.ts'
import type { AutomationEventType } from '#common/automations/catalogue/events.ts'
import { flattenActions } from '#common/automations/model/conditionGroups.ts'
import type { AutomationAction } from '#common/automations/model/rule.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { RequestedRule } from '#common/crm/automations/functions.ts'
import type { EmailPurpose } from '#common/email/compose/content.ts'
import { reachesSteps } from '#server/automations/shared/reachesSteps.ts'
import { MOST_RULES } from '#server/automations/shared/ruleQuota.ts'
import type { Reading } from '#server/core/feature.ts'
import { findTextReader } from '#server/crm/messaging/shared/textCustomer.ts'
import { findEmailReader } from '#server/crm/messaging/shared/writeToCustomer.ts'
import { findMailbox } from '#server/email/shared/sendFromMailbox.ts'

/** The rules that people begin by hand, of which the caller may do every step: they are there for nobody else. */
export async function findRequested(event: AutomationEventType, c: Reading, only: { id?: string } = {}) {
  const query = { event, is_active: true, approval_status: 'APPROVED', scope_type: 'WORKSPACE', ...only } as const
  const rules = await c.asSystem.list('AutomationRule', { query, sort: 'name', limit: MOST_RULES })
  const isOpen = await Promise.all(rules.map(({ actions_json }) => reachesSteps(actions_json, c)))
  return rules.filter((_, at) => isOpen[at])
}

/** From where and to whom a step writes about a record. */
async function findWay({ type, params }: AutomationAction, record: RecordOf<'CrmRecord'>, c: Reading) {
  const { purpose = 'SERVICE' } = params as ActionParams<'email_customer' | 'text_customer'>
  if (type === 'email_customer') {
    const { mailbox } = params as ActionParams<'email_customer'>
    const reader = await findEmailReader(record, purpose as EmailPurpose, c)
    return {
      from: (await findMailbox(c, { from: mailbox?.split(' ')[0], isToCustomer: true }))?.address ?? null,
      to: reader ?? null,
    }
  }
  if (type !== 'text_customer') return null
  const { line } = params as ActionParams<'text_customer'>
  const reader = await findTextReader(record, purpose as EmailPurpose, c)
  return { from: line?.split(' ')[1] ?? reader?.from?.line ?? null, to: reader ?? null }
}

/** The same for a record, as people read them before they begin one. */
export async function listRequested(
  event: AutomationEventType,
  record_id: string,
  c: Reading,
): Promise<RequestedRule[]> {
  if (!(await c.holds('CrmRecord', record_id, 'EDIT'))) return []
  const record = await c.get('CrmRecord', record_id)
  const known = new Map<string, ReturnType<typeof findWay>>()
  function find(action: AutomationAction) {
    const { type, params } = action
    const key = `${type} ${String(params.purpose)} ${String(params.line ?? params.mailbox)}`
    const way = known.get(key) ?? findWay(action, record, c)
    known.set(key, way)
    return way
  }
  return Promise.all(
    (await findRequested(event, c)).map(async ({ id, name, record_revision: revision, actions_json: actions }) => ({
      id,
      name,
      revision,
      actions,
      ways: await Promise.all(flattenActions(actions).map(find)),
    })),
  )
}
