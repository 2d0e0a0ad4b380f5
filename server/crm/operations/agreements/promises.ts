import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { coverageOf, periodAt } from '#common/crm/operations/agreements/coverage.ts'
import type { AppliedPromise, listServicePromises as List } from '#common/crm/operations/agreements/functions.ts'
import { captureCalendar } from '#common/crm/operations/serviceGoals.ts'
import { notFound } from '#server/core/errors.ts'
import type { Reading } from '#server/core/feature.ts'
import { findProfileIds } from '#server/crm/customers/shared/findProfiles.ts'
import { notCovered } from '#server/crm/operations/agreements/errors.ts'

const MOST_SHOWN = 100

/**
 * What the agreement of a service account promises for a ticket at an instant, if it covers that customer. Its hours are those since the ticket
 * was opened, from which time may count.
 */
export async function readAgreed(c: Reading, account_id: string, ticket: RecordOf<'CrmRecord'>, now: string) {
  const customer_id = await findProfileIds(ticket.customer_id, c)
  const [account] = await c.list('CrmServiceAccount', { query: { id: account_id, customer_id } })
  if (!account) throw notFound()
  const [[customer], [product], [schedule]] = await Promise.all([
    c.asSystem.list('CrmCustomer', { query: { id: account.customer_id } }),
    c.asSystem.list('CrmProduct', { query: { id: account.product_id } }),
    c.asSystem.list('WorkspaceSchedule', { limit: 1 }),
  ])
  if (coverageOf(account, { customer, product }, now) !== 'ELIGIBLE') throw notCovered()
  const { version } = periodAt(account, now)!
  const [agreed] = await c.asSystem.list('CrmServiceAccountVersion', { query: { definition_id: account_id, version } })
  const { responseGoalMinutes, resolutionGoalMinutes, serviceCalendar, serviceTimezone } = agreed!
  return {
    version,
    goals: { responseGoalMinutes, resolutionGoalMinutes },
    calendar: captureCalendar(serviceCalendar, schedule, { timezone: serviceTimezone, at: ticket.created_date }),
  }
}

export async function listServicePromises(
  { record_id, account_id }: InputOf<typeof List>,
  c: Reading,
): Promise<AppliedPromise[]> {
  if (!record_id && !account_id) return []
  if (record_id) await c.get('CrmRecord', record_id)
  if (account_id) await c.get('CrmServiceAccount', account_id)
  const promises = await c.asSystem.list('CrmServicePromise', { query: { record_id, account_id }, limit: MOST_SHOWN })
  if (!promises.length) return []
  const [accounts, tickets] = await Promise.all([
    c.list('CrmServiceAccount', { query: { id: promises.map(each => each.account_id) }, limit: MOST_SHOWN }),
    c.list('CrmRecord', { query: { id: promises.map(each => each.record_id) }, projection: 'row', limit: MOST_SHOWN }),
  ])
  return promises.flatMap(promise => {
    const account = accounts.find(({ id }) => id === promise.account_id)
    const ticket = tickets.find(({ id }) => id === promise.record_id)
    return account && ticket ? { ...promise, account: account.name, ticket: ticket.title } : []
  })
}
