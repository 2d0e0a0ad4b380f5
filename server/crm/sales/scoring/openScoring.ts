import type { Facts } from '#common/automations/model/facts.ts'
import type { RecordOf } from '#common/core/records.ts'
import { clockIn } from '#common/core/text/timeZones.ts'
import { factPrefix } from '#common/crm/automations/fieldFacts.ts'
import { closedFields } from '#common/crm/governance/fieldAccess.ts'
import type { CrmField } from '#common/crm/records/fields.ts'
import { ENGAGEMENT_RANGES, type OwnerRoute, type ScoringRule } from '#common/crm/sales/scoring/records.ts'
import { scoreLead } from '#common/crm/sales/scoring/scoreLead.ts'
import { propertyFact } from '#common/crm/sales/scoring/scoringFields.ts'
import type { Reading } from '#server/core/feature.ts'
import { readTimeZone } from '#server/core/jobs/forEachRecord.ts'
import { readRecordFacts } from '#server/crm/automations/shared/readRecordFacts.ts'
import { findCustomerOf } from '#server/crm/customers/shared/findCustomersOf.ts'
import { listCrmPeople } from '#server/crm/foundation/shared/access/crmPeople.ts'
import { isOpenTo } from '#server/crm/properties/shared/fieldFacts.ts'
import { listOwnFields } from '#server/crm/properties/shared/ownValues.ts'

type Rule = Pick<ScoringRule, 'conditions' | 'engagement' | 'routeFromTerritory'>
type Customer = RecordOf<'CrmCustomer'>

/** No rule counts more. */
const MOST_REPLIES = ENGAGEMENT_RANGES.maxEvents[1]

const customerPrefix = factPrefix('CUSTOMER')
const territory = `${customerPrefix}territory_id`
const fieldsAsked = ({ conditions, routeFromTerritory }: Rule) => [
  ...conditions.map(({ field }) => field),
  ...(routeFromTerritory ? [territory] : []),
]

/** Who sees what rules ask for. `ownsIn`: whether they also see there what only owners do. */
function seenBy({ caller }: Reading, own: readonly CrmField[], ownsIn: (of: string) => boolean) {
  const closed = closedFields(caller.permissions, 'read')
  const properties = new Map(own.map(field => [propertyFact(field), field]))
  return (asked: string) => {
    const [of = '', name = ''] = asked.split('.')
    const property = properties.get(asked)
    return !closed.includes(name) && (!property || isOpenTo(property, ownsIn(`${of}.`)))
  }
}

/** Tells whether somebody sees of all leads what a rule asks for. Nobody learns by points what they do not see. */
export async function openSight(c: Reading) {
  const sees = seenBy(c, await listOwnFields(c), () => c.caller.standing === 'MANAGE' || !!c.caller.isOwner)
  return (rule: Rule) => fieldsAsked(rule).every(sees)
}

/** Who answers for a customer on a day, and with which team, as far as these are still there. */
async function findRoute(customer: Customer, today: string, c: Reading): Promise<OwnerRoute | undefined> {
  const { territory_id, territory_owner_email: owner_email, territory_team_id } = customer
  const { territory_starts_on: startsOn, territory_ends_on: endsOn } = customer
  const isActive = (!startsOn || startsOn <= today) && (!endsOn || endsOn >= today)
  if (!territory_id || !owner_email || !isActive || !(await listCrmPeople(c, [owner_email])).length) return
  const [team] = territory_team_id ? await c.asSystem.list('Team', { query: { id: territory_team_id } }) : []
  return { owner_email, ...(team && { team_id: team.id }), territory_id, startsOn, endsOn }
}

/** Reads what these rules ask of a lead and its customer. Then each can say what the lead is worth by now. */
export async function openScoring(lead: RecordOf<'CrmRecord'>, rules: readonly Rule[], c: Reading) {
  const asked = [...new Set(rules.flatMap(fieldsAsked))]
  const [customer, own, timeZone, known] = await Promise.all([
    findCustomerOf(lead, c),
    listOwnFields(c),
    readTimeZone(c.queries, c.caller.workspace),
    readRecordFacts({ context: { record_id: lead.id } }, asked, c),
  ])
  const { email, standing, isOwner } = c.caller
  const owns = (of: string) => (of === customerPrefix ? customer : lead)?.owner_email === email
  const sees = seenBy(c, own, of => standing === 'MANAGE' || !!isOwner || owns(of))
  const now = new Date()
  const facts: Facts = { factOf: ({ field }) => known.fieldOf?.(field), me: email, now, timeZone }
  const countsReplies = rules.some(({ engagement }) => engagement.some(({ event }) => event === 'CUSTOMER_REPLY'))
  const replies = countsReplies
    ? await c.asSystem.list('CrmReply', { query: { record_id: lead.id }, sort: '-created_date', limit: MOST_REPLIES })
    : []
  const events = { CREATED: [lead.created_date], CUSTOMER_REPLY: replies.map(({ created_date }) => created_date) }
  const isRouted = rules.some(({ routeFromTerritory }) => routeFromTerritory)
  const found = isRouted && customer ? await findRoute(customer, clockIn(timeZone, now).day, c) : undefined
  return {
    isSeen: (rule: Rule) => fieldsAsked(rule).every(sees),
    /** `newest`: the newest version of the rule. Once there is another, people evaluate by that. */
    evaluate(rule: Rule, newest: number) {
      const route = rule.routeFromTerritory ? found : undefined
      const held = rule.conditions.map(condition => facts.factOf(condition)?.is ?? null)
      return {
        relied: [newest, held, rule.engagement.length && events, route],
        result: { ...scoreLead(rule, facts, events), ...(route && { route }) },
      }
    },
  }
}
