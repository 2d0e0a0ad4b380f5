import { isDecimal } from '#common/core/decimals.ts'
import { groupBy } from '#common/core/groupBy.ts'
import type { RecordOf } from '#common/core/records.ts'
import { mayUseField } from '#common/crm/governance/fieldAccess.ts'
import type { ParticipantRole } from '#common/crm/messaging/mail/records.ts'
import type { PropertyKind } from '#common/crm/properties/records.ts'
import { type CrmField, fieldsOf } from '#common/crm/records/fields.ts'
import type { StageEntry, StageException, StageRequirement } from '#common/crm/sales/playbooks/functions.ts'
import { REQUIRED_DEAL_FIELDS } from '#common/crm/sales/playbooks/records.ts'
import { notPutAway } from '#common/spaces/putAway.ts'
import { isTaskClosed, isTaskComplete } from '#common/tasks/taskStatusState.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import { stale } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { findStage } from '#server/crm/configuration/shared/workflows.ts'
import { findCustomersOf } from '#server/crm/customers/shared/findCustomersOf.ts'
import { listCrmManagers } from '#server/crm/foundation/shared/access/crmPeople.ts'
import { listLinks } from '#server/crm/links/shared/linkToRecord.ts'
import { findDoubtful, listParticipants } from '#server/crm/messaging/shared/participants.ts'
import { readOwnValues } from '#server/crm/properties/shared/ownValues.ts'
import { type Holding, mayFillIn } from '#server/crm/properties/shared/saveOwnValue.ts'
import { exceptionClosed, stageNeedsMore } from '#server/crm/sales/playbooks/errors.ts'
import { readPutAway } from '#server/planning/shared/readPutAway.ts'

type Deal = RecordOf<'CrmRecord'>

const MOST_HELPERS = 3

const idsOf = (records: readonly { id: string }[]) => records.map(({ id }) => id)

/** A deal without an amount has that of nothing. */
const isFilled = ({ type }: CrmField, value: unknown) =>
  type === 'money' ? isDecimal(String(value)) && Number(value) !== 0 : !!value

interface Asked extends StageRequirement {
  /** Where it is filled in, if the workspace has thought of the field itself. */
  holding?: Holding
}

/** What fields of deals and their customers hold. Of those that the caller does not see, they learn only whether there is something. */
async function openFields(
  deals: readonly Deal[],
  c: Reading,
): Promise<(deal: Deal, name: string) => Asked | undefined> {
  const { permissions } = c.caller
  const customers = await findCustomersOf(deals, c)
  const [ofDeals, ofCustomers] = await Promise.all([
    readOwnValues('CrmRecord', deals, c),
    readOwnValues('CrmCustomer', [...new Set(customers.values())], c),
  ])
  const code = 'PROPERTY_REQUIRED'
  return (deal, name) => {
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
    const customer = customers.get(deal.customer_id)
    for (const [target_kind, target_id, own] of [
      ['CrmRecord', deal.id, ofDeals.get(deal.id)],
      ['CrmCustomer', customer?.id ?? '', customer && ofCustomers.get(customer.id)],
    ] as const) {
      const seen = own?.fields.find(field => field.name === name)
      if (seen) {
        const value = own!.values[name]
        const isClosed = !mayUseField(permissions, seen, 'write')
        const holding = { target_kind, target_id }
        return { code, isMet: value !== undefined, name, value, holding, ...(isClosed && { isClosed }) }
      }
      const hidden = own?.unseen.find(field => field.name === name)
      if (hidden) return { code, isMet: (own!.stored.get(hidden.own!.id)?.value ?? null) !== null, isClosed: true }
    }
    // It was retired, or belongs to other deals than this.
    return undefined
  }
}

/** For which deals somebody is to do something next: a task that is open, or a meeting to come, whoever sees that. */
async function findActive(deals: readonly Deal[], c: Reading): Promise<ReadonlySet<string>> {
  const links = await listLinks(idsOf(deals), c, ['Task', 'Meeting'])
  const active = new Set<string>()
  const where = [{ field: 'start_at' as const, texts: [new Date().toISOString(), ''], isRange: true }]
  // Nobody does what lies in an archived list.
  const inUse = links.length ? notPutAway(await readPutAway(c)) : []
  // Some belong to their people alone: whoever has connected one is among them.
  const people = links.length
    ? await findPeople(c.queries, [...new Set(links.map(({ created_by }) => created_by))])
    : []
  for (const { id } of people) {
    const own = c.systemIn(c.caller.workspace, id)
    for (const kind of ['Task', 'Meeting'] as const) {
      const left = links.filter(({ record_id, source_entity }) => source_entity === kind && !active.has(record_id))
      if (!left.length) continue
      const search = { query: { id: left.map(({ source_id }) => source_id) }, limit: left.length }
      const open =
        kind === 'Task'
          ? (await own.list('Task', { ...search, where: inUse, projection: 'task_list' })).filter(
              task => !isTaskComplete(task) && !isTaskClosed(task),
            )
          : await own.list('Meeting', { ...search, where })
      const isOpen = new Set(idsOf(open))
      for (const { record_id, source_id } of left) if (isOpen.has(source_id)) active.add(record_id)
    }
  }
  return active
}

/** Whoever has to be looked at again takes no part yet. */
async function openRoles(roles: readonly ParticipantRole[], deals: readonly Deal[], c: Reading) {
  const participants = await listParticipants(idsOf(deals), c)
  const doubtful = await findDoubtful(participants, c)
  const byDeal = groupBy(
    participants.filter(({ id }) => !doubtful.has(id)),
    ({ record_id }) => record_id,
  )
  return ({ id }: Deal) =>
    roles.map((role): Asked => {
      const isMet = !!byDeal.get(id)?.some(each => each.role === role)
      return { code: 'PARTICIPANT_REQUIRED', role, isMet }
    })
}

/** Some of those who manage the CRM: they see and fill in what others may not. */
const findHelpers = async ({ caller, queries }: Reading) =>
  (await listCrmManagers(queries, caller.workspace))
    .flatMap(({ email }) => (email === caller.email ? [] : email))
    .slice(0, MOST_HELPERS)

/** What a stage asks of deals, as the caller may know it. It looks at all of them together: there can be a thousand. */
export async function openStage(deals: readonly Deal[], stage_id: string, c: Reading) {
  const [playbook] = await c.asSystem.list('CrmStagePlaybook', { query: { key: stage_id, archived: false } })
  if (!playbook?.current) return { canExcept: false, askOf: (): Asked[] => [] }
  const { id, version, name, current } = playbook
  const { guidance, requiredProperties, participantRoles = [], requireNextAction, allowManagerException } = current
  const fieldOf = requiredProperties.length ? await openFields(deals, c) : () => undefined
  const rolesOf = participantRoles.length ? await openRoles(participantRoles, deals, c) : () => []
  const active = requireNextAction ? await findActive(deals, c) : undefined
  return {
    playbook: { id, version, name, guidance },
    canExcept: allowManagerException && c.caller.standing === 'MANAGE',
    askOf: (deal: Deal): Asked[] => [
      ...requiredProperties.flatMap(name => fieldOf(deal, name) ?? []),
      ...rolesOf(deal),
      ...(active ? [{ code: 'ACTION_REQUIRED' as const, isMet: active.has(deal.id) }] : []),
    ],
  }
}

/** The same of one deal, with who can fill in what is missing. */
export async function readEntry(deal: Deal, stage_id: string, c: Reading): Promise<StageEntry> {
  const { askOf, ...entry } = await openStage([deal], stage_id, c)
  const asked = askOf(deal)
  const kinds = new Map(asked.flatMap(({ holding }) => (holding ? [[holding.target_kind, holding] as const] : [])))
  const closed = new Set<PropertyKind>()
  for (const [kind, holding] of kinds) if (!(await mayFillIn(holding, c))) closed.add(kind)
  const requirements = asked.map(({ holding, ...requirement }): StageRequirement =>
    holding && closed.has(holding.target_kind) ? { ...requirement, isClosed: true } : requirement,
  )
  const needsHelp = requirements.some(({ isMet, isClosed }) => !isMet && isClosed)
  return { ...entry, requirements, ...(needsHelp && { helpers: await findHelpers(c) }) }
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
