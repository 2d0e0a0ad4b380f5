import { isDecimal } from '#common/core/decimals.ts'
import type { RecordOf } from '#common/core/records.ts'
import { mayUseField } from '#common/crm/governance/fieldAccess.ts'
import type { ParticipantRole } from '#common/crm/messaging/mail/records.ts'
import { type CrmField, fieldsOf } from '#common/crm/records/fields.ts'
import type { StageEntry, StageException, StageRequirement } from '#common/crm/sales/playbooks/functions.ts'
import { REQUIRED_DEAL_FIELDS } from '#common/crm/sales/playbooks/records.ts'
import { isTaskClosed, isTaskComplete } from '#common/tasks/taskStatusState.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import { stale } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { findStage } from '#server/crm/configuration/shared/workflows.ts'
import { findCustomerOf } from '#server/crm/customers/shared/findCustomersOf.ts'
import { listCrmManagers } from '#server/crm/foundation/shared/access/crmPeople.ts'
import { listLinks, MOST_LINKS } from '#server/crm/links/shared/linkToRecord.ts'
import { findDoubtful, listParticipants } from '#server/crm/messaging/shared/participants.ts'
import { type Holder, readOwnValues } from '#server/crm/properties/shared/ownValues.ts'
import { mayFillIn } from '#server/crm/properties/shared/saveOwnValue.ts'
import { exceptionClosed, stageNeedsMore } from '#server/crm/sales/playbooks/errors.ts'

type Deal = RecordOf<'CrmRecord'>

const MOST_HELPERS = 3

/** A deal without an amount has that of nothing. */
const isFilled = ({ type }: CrmField, value: unknown) =>
  type === 'money' ? isDecimal(String(value)) && Number(value) !== 0 : !!value

/** What fields of a deal and its customer hold. Of those that the caller does not see, they learn only whether there is something. */
async function openFields(deal: Deal, c: Reading): Promise<(name: string) => StageRequirement | undefined> {
  const { permissions } = c.caller
  const readHolder = async (target_kind: 'CrmRecord' | 'CrmCustomer', holder: Holder) => ({
    ...(await readOwnValues(target_kind, [holder], c)).get(holder.id)!,
    isOpen: await mayFillIn({ target_kind, target_id: holder.id }, c),
  })
  const customer = await findCustomerOf(deal, c)
  const holders = await Promise.all([
    readHolder('CrmRecord', deal),
    ...(customer ? [readHolder('CrmCustomer', customer)] : []),
  ])
  const code = 'PROPERTY_REQUIRED'
  return name => {
    const given = REQUIRED_DEAL_FIELDS.some(each => each === name)
      ? fieldsOf('DEAL').find(field => field.name === name)
      : undefined
    if (given) {
      const value = deal[name as keyof Deal]
      return {
        code,
        isMet: isFilled(given, value),
        ...(mayUseField(permissions, given, 'read') && { name, value }),
        ...(!mayUseField(permissions, given, 'write') && { isClosed: true }),
      }
    }
    for (const { fields, unseen, values, stored, isOpen } of holders) {
      const seen = fields.find(field => field.name === name)
      if (seen) {
        const value = values[name]
        const isClosed = !isOpen || !mayUseField(permissions, seen, 'write')
        return { code, isMet: value !== undefined, name, value, ...(isClosed && { isClosed }) }
      }
      const hidden = unseen.find(field => field.name === name)
      if (hidden) return { code, isMet: (stored.get(hidden.own!.id)?.value ?? null) !== null, isClosed: true }
    }
    // It was retired, or belongs to other deals than this.
    return undefined
  }
}

/** Whether somebody is to do something for it next: a task that is open, or a meeting to come, whoever sees that. */
async function hasNextAction(deal: Deal, c: Reading) {
  const links = (await listLinks(deal.id, c)).filter(({ source_entity }) => ['Task', 'Meeting'].includes(source_entity))
  if (!links.length) return false
  const query = { id: links.map(({ source_id }) => source_id) }
  const where = [{ field: 'start_at' as const, texts: [new Date().toISOString(), ''], isRange: true }]
  // Some belong to their people alone: whoever has connected one is among them.
  const people = await findPeople(c.queries, [...new Set(links.map(({ created_by }) => created_by))])
  for (const { id } of people) {
    const own = c.systemIn(c.caller.workspace, id)
    const tasks = await own.list('Task', { query, projection: 'task_list', limit: MOST_LINKS })
    if (tasks.some(task => !isTaskComplete(task) && !isTaskClosed(task))) return true
    if ((await own.list('Meeting', { query, where, limit: 1 })).length) return true
  }
  return false
}

/** Whoever has to be looked at again takes no part yet. */
async function findRoles(roles: readonly ParticipantRole[], deal: Deal, c: Reading): Promise<StageRequirement[]> {
  const participants = await listParticipants(deal.id, c)
  const doubtful = await findDoubtful(participants, c)
  const isMet = (role: ParticipantRole) => participants.some(each => each.role === role && !doubtful.has(each.id))
  return roles.map(role => ({ code: 'PARTICIPANT_REQUIRED', role, isMet: isMet(role) }))
}

/** Some of those who manage the CRM: they see and fill in what others may not. */
const findHelpers = async ({ caller, queries }: Reading) =>
  (await listCrmManagers(queries, caller.workspace))
    .flatMap(({ email }) => (email === caller.email ? [] : email))
    .slice(0, MOST_HELPERS)

/** What a stage asks of a deal, as the caller may know it. */
export async function readEntry(deal: Deal, stage_id: string, c: Reading): Promise<StageEntry> {
  const [playbook] = await c.asSystem.list('CrmStagePlaybook', { query: { key: stage_id, archived: false } })
  if (!playbook?.current) return { requirements: [], canExcept: false }
  const { id, version, name, current } = playbook
  const { guidance, requiredProperties, participantRoles = [], requireNextAction, allowManagerException } = current
  const requirementOf = requiredProperties.length ? await openFields(deal, c) : () => undefined
  const asked = requiredProperties.flatMap(name => requirementOf(name) ?? [])
  const needsHelp = asked.some(({ isMet, isClosed }) => !isMet && isClosed)
  return {
    playbook: { id, version, name, guidance },
    requirements: [
      ...asked,
      ...(participantRoles.length ? await findRoles(participantRoles, deal, c) : []),
      ...(requireNextAction ? [{ code: 'ACTION_REQUIRED' as const, isMet: await hasNextAction(deal, c) }] : []),
    ],
    canExcept: allowManagerException && c.caller.standing === 'MANAGE',
    ...(needsHelp && { helpers: await findHelpers(c) }),
  }
}

/**
 * Refuses a deal that has just come into its stage without what that asks for. It is looked at with all that the same change has brought.
 * Whoever lets it pass says why.
 */
export async function checkStageEntry(deal: Deal, c: Changing, exception?: StageException) {
  const { id: record_id, stage_id } = deal
  if (!stage_id) return
  const { playbook, requirements, canExcept } = await readEntry(deal, stage_id, c)
  if (!playbook || requirements.every(({ isMet }) => isMet)) return
  if (!exception) {
    const found = await findStage(c, stage_id)
    const missing = requirements.filter(({ isMet }) => !isMet)
    throw stageNeedsMore(found?.stage.name ?? playbook.name).with({ record_id, stage_id, missing })
  }
  if (!canExcept) throw exceptionClosed()
  if (exception.playbook_id !== playbook.id || exception.version !== playbook.version) throw stale()
  await c.asSystem.create('CrmStageException', { record_id, stage_id, ...exception })
}
