/*
 * Checks sales forecasts, targets and forecast plans against deals that go on changing after they
 * were saved. The setup opens one door and adds a pipeline, a customer and a handful of deals
 * while the module loads, and the tests below work on that same data. They run in order and build
 * on each other: some expect exact lists or sums that include what earlier tests saved, others
 * measure a difference from where they began. Permissions given to Bea also last until the next
 * call of allow, and just the clock is put back after each test.
 */
import { afterEach, expect, test, vi } from 'vitest'
import type { Feature } from '#server/core/feature.ts'
import { combineCustomers } from '#tests/combineCustomers.ts'
import { openTestDoor } from '#tests/door.ts'

const features = import.meta.glob<Feature>(
  [
    './{admin,inbox,notifications,roles,workspaces}/feature.ts',
    './crm/{commercial/pricing,configuration,customers,forecasts,messaging/{conversations,mail},operations,operations/agreements,properties,records,records/page,segments,sales/{distribution,playbooks,territories}}/feature.ts',
  ],
  { import: 'default', eager: true },
)
const { call, door } = await openTestDoor(Object.values(features))
/**
 * A refusal is a string without data, so it comes back as it is and can be compared with toBe.
 */
const ask = async (person: string, name: string, input: object = {}) => {
  const answer = await call(person, `POST /functions/${name}`, input)
  return answer.data ?? answer
}
// Bea sells, and Ada looks after the targets.
const allow = (...permissions: string[]) =>
  door.change({ account: 'ada', email: 'ada@example.com' }, c =>
    c.systemIn('workspace').update('WorkspaceMembership', 'member-bea', { permissions }),
  )
// The update sets the whole list of permissions, so each call of allow has to name everything Bea
// should have from then on.
await allow('crm.access')
/**
 * The key follows from the name, so a stage built again with another probability keeps its key.
 */
const stage = (name: string, probability: number, category = 'OPEN') => ({
  key: name.toLowerCase(),
  name,
  category,
  probability,
})
const stages = [stage('New', 20), stage('Offer', 50), stage('Won', 100, 'WON'), stage('Lost', 0, 'LOST')]
const pipeline = await ask('ada', 'configurePipeline', { name: 'Sales', stages })
/**
 * Looks in the first answer of configurePipeline. The pipeline is saved again later, and the tests
 * go on using these ids.
 */
const idOf = (name: string) => pipeline.stages.find((each: { name: string }) => each.name === name).id
const { id: customer_id } = await ask('ada', 'saveCustomer', { kind: 'COMPANY', name: 'Linden' })

/**
 * Replaces Date alone, so real timers keep running while the door works. Date.now() is read before
 * the new clock is set, so a second call within a test starts from the time already moved:
 * later(24) and then later(6 * 7 * 24) end 43 days ahead.
 */
const later = (hours: number) => vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + hours * 3_600_000 })
afterEach(() => void vi.useRealTimers())

/**
 * The UTC day, to match the timezone 'UTC' of the forecast and the target.
 */
const today = new Date().toISOString().slice(0, 10)
async function add(title: string, amount: string, others: object = {}, person = 'bea') {
  const deal = {
    kind: 'DEAL',
    title,
    customer_id,
    stage_id: idOf('New'),
    amount,
    currency: 'EUR',
    expected_close: today,
  }
  return (await ask(person, 'saveRecord', { ...deal, ...others })).id as string
}
const change = (record_id: string, fields: object, person = 'bea') =>
  ask(person, 'saveRecord', { record_id, ...fields })

/**
 * Bea's first two deals are the ones the forecast should hold. The next three each miss it for one
 * reason: currency, no closing date, a date out of range. The lost deal and Ada's won one appear
 * neither in its groups nor among its exclusions.
 */
const spring = await add('Spring order', '100.50')
const autumn = await add('Autumn order', '200')
await add('In dollars', '1', { currency: 'USD' })
await add('Some day', '1', { expected_close: null })
await add('Far away', '1', { expected_close: '2099-01-01' })
await change(await add('Gone', '1'), { stage_id: idOf('Lost') })
const ofAda = await add('Of Ada', '1000', { stage_id: idOf('Won') }, 'ada')

/**
 * The range is a single day, which is also the default closing date in add.
 */
const forecast = {
  label: 'Quarter',
  currency: 'EUR',
  timezone: 'UTC',
  asOfDate: today,
  closesFrom: today,
  closesTo: today,
  visibility: 'WORKSPACE',
  owner_email: '',
}
const target = {
  label: 'Bea, this year',
  scope: 'REP',
  scopeId: 'bea@example.com',
  measure: 'WON_VALUE',
  target: '400',
  currency: 'EUR',
  startsOn: today,
  endsOn: today,
  timezone: 'UTC',
}

test('a saved forecast stays as the deals were, and a target follows what is won', async () => {
  const { id: forecast_id } = await ask('ada', 'saveForecast', forecast)
  // 100.50 + 200 = 300.5, and at the 20% of New that is 60.1.
  const report = {
    records: 2,
    total: '300.5',
    weighted: '60.1',
    currency: 'EUR',
    unit: 'MAJOR',
    groups: [
      {
        owner_email: 'bea@example.com',
        stageId: idOf('New'),
        stageName: 'New',
        category: 'PIPELINE',
        records: 2,
        amount: '300.5',
        weighted: '60.1',
      },
    ],
    excluded: {
      unobservedHistory: 0,
      currencyMismatch: 1,
      unknownCloseDate: 1,
      outsideCloseRange: 1,
      historicallyArchived: 0,
    },
  }
  expect(await ask('ada', 'readForecast', { forecast_id })).toEqual(report)
  const { id: target_id } = await ask('ada', 'saveSalesTarget', target)
  // Ada's won 1000 is there already, but this target is Bea's.
  expect((await ask('bea', 'readSalesTarget', { target_id })).actual).toBe('0')

  // Whoever wins a deal keeps the credit when somebody else goes on with it.
  await change(spring, { stage_id: idOf('Won'), amount: '100' })
  // From here to the second reading, an amount, the probability of New and the number of deals all
  // change. At the new 90% the old total would weigh 270.45, so an unchanged 60.1 shows that the
  // old probability is kept too.
  await change(autumn, { amount: '5000' })
  await ask('ada', 'configurePipeline', {
    id: pipeline.id,
    name: 'Sales',
    stages: [stage('New', 90), ...stages.slice(1)],
  })
  await add('New since', '7')
  expect(await ask('ada', 'readForecast', { forecast_id })).toEqual(report)
  await ask('ada', 'assignRecord', { record_id: spring, owner_email: 'ada@example.com', team_id: null })
  // Ada has the deal now, yet Bea's target keeps the 100 she won: 25% of 400, with 300 to go.
  expect(await ask('ada', 'readSalesTarget', { target_id })).toMatchObject({
    actual: '100',
    attainmentPercent: '25',
    remaining: '300',
    excluded: { currencyMismatch: 0, unobservedScope: 0 },
  })
  // Time must pass before the deal is reopened. After two hours the win holds, so winning it again
  // brings the credit back to Bea although Ada does it. A win undone at once is treated otherwise,
  // as a later test shows.
  later(2)
  await change(spring, { stage_id: idOf('New') }, 'ada')
  expect((await ask('ada', 'readSalesTarget', { target_id })).actual).toBe('0')
  await change(spring, { stage_id: idOf('Won') }, 'ada')
  expect((await ask('ada', 'readSalesTarget', { target_id })).actual).toBe('100')
  // Gives the deal back, so that Ada's own deals are as before for the next tests.
  await ask('ada', 'assignRecord', { record_id: spring, owner_email: 'bea@example.com', team_id: null })
})

test('a plan tells the deals of its target apart, and what has moved since it was submitted', async () => {
  const year = { ...target, label: 'Ada', scopeId: 'ada@example.com', target: '2000' }
  const { id: target_id, record_revision: targetVersion } = await ask('ada', 'saveSalesTarget', year)
  const record_id = await add('Committed', '500', {}, 'ada')
  await ask('ada', 'classifyDeal', { record_id, category: 'COMMIT' })
  const scope = { ...forecast, visibility: 'PRIVATE', owner_email: 'ada@example.com' }
  const { id: other } = await ask('ada', 'saveForecast', forecast)
  const { id: snapshotId } = await ask('ada', 'saveForecast', scope)
  const submitted = { label: 'First', target_id, targetVersion, snapshotId, commentary: '', reviewed: true }
  // That snapshot covers every owner, while the target is Ada's alone, so the two do not belong
  // together.
  expect(await ask('ada', 'submitForecast', { ...submitted, snapshotId: other })).toBe('409 CRM_OTHER_SNAPSHOT')
  const { id: submission_id } = await ask('ada', 'submitForecast', submitted)
  await change(record_id, { amount: '600' }, 'ada')
  const added = await add('Added', '50', {}, 'ada')
  const before = await ask('ada', 'readForecastPlan', { target_id, submission_id })
  // Read through the submission, the deal still stands at 500 and the later one is missing. The
  // estimate is 1000 closed + 500 committed, and the coverage fits 500 open against the 1000 still
  // to reach of 2000.
  expect(before).toMatchObject({
    totals: { CLOSED: '1000', COMMIT: '500', PIPELINE: '0' },
    submittedEstimate: '1500',
    pipelineCoverage: '0.5',
    accuracy: null,
  })
  const now = await ask('ada', 'readForecastPlan', { target_id, compareId: submission_id })
  // The estimate moves by 600 − 500 = 100. The new deal is listed as a row, but its 50 is not in
  // the change: it was never classified as COMMIT.
  expect(now.movement).toMatchObject({
    change: '100',
    rows: [
      { recordId: record_id, reasons: ['AMOUNT_CHANGED'], before: { amount: '500' }, after: { amount: '600' } },
      { recordId: added, reasons: ['NEW'], before: null, after: { amount: '50' } },
    ],
  })
  const { rows } = await ask('ada', 'listForecastDeals', { target_id })
  // The order matters here: the won deal comes last although its amount is the largest.
  expect(rows.map(({ id }: { id: string }) => id)).toEqual([record_id, added, ofAda])

  const adjusted = { submission_id, version: 0, estimate: '1700', reason: 'They sign on Thursday.', reviewed: true }
  // Both start from version 0, so whichever comes second must be refused instead of overwriting
  // the first.
  const both = await Promise.all([ask('ada', 'adjustForecast', adjusted), ask('ada', 'adjustForecast', adjusted)])
  expect(both.filter(answer => answer === '409 CRM_ADJUSTED')).toHaveLength(1)
})

test('without the permission people know of their own targets and those of their teams alone', async () => {
  const addTeam = (name: string, ...member_emails: string[]) =>
    door.change({ account: 'ada', email: 'ada@example.com' }, c =>
      c.systemIn('workspace').create('Team', { name, member_emails }),
    )
  const { id: team } = await addTeam('Sales', 'bea@example.com')
  for (const fields of [
    { label: 'Of the team', scope: 'TEAM', scopeId: team },
    { label: 'Of Ada', scopeId: 'ada@example.com' },
  ])
    await ask('ada', 'saveSalesTarget', { ...target, ...fields })
  const labels = async (person: string) =>
    (await call(person, 'GET /entities/CrmSalesTarget')).map(({ label }: { label: string }) => label).toSorted()
  // The target named 'Ada', left by the previous test, and 'Of Ada' are both kept from her.
  expect(await labels('bea')).toEqual(['Bea, this year', 'Of the team'])
  expect(await ask('bea', 'saveForecast', forecast)).toBe('403 FORBIDDEN')
  // An empty list rather than a refusal, although forecasts with visibility WORKSPACE exist by
  // now.
  expect(await call('bea', 'GET /entities/CrmForecast')).toEqual([])
  await allow('crm.access', 'crm.revenue')
  expect(await labels('bea')).toEqual(['Ada', 'Bea, this year', 'Of Ada', 'Of the team'])
  // Three forecasts have been saved so far. The third is Ada's private one, which the permission
  // does not open.
  expect((await call('bea', 'GET /entities/CrmForecast')).length).toBe(2)

  // Who manages them does not take what nobody shares with her for nothing.
  const { id: target_id } = await ask('ada', 'saveSalesTarget', { ...target, scopeId: 'ada@example.com' })
  // The permission lets Bea read the target, but not Ada's deal of 1000 behind it. The deal is
  // left out of the sum and counted as hidden, so the 0 does not pass for the whole truth.
  const ofOthers = { actual: '0', hidden: 1 }
  expect(await ask('bea', 'readSalesTarget', { target_id })).toMatchObject(ofOthers)
  expect(await ask('ada', 'readSalesTarget', { target_id })).toMatchObject({ actual: '1000', hidden: 0 })
  const seen = await ask('ada', 'readForecastPlan', { target_id })
  // Ada sees every deal of the plan, so the sum of her counts is the number that must be hidden
  // from Bea.
  const hidden = Object.values<number>(seen.counts).reduce((sum, count) => sum + count, 0)
  expect(await ask('bea', 'readForecastPlan', { target_id })).toMatchObject({ totals: { CLOSED: '0' }, hidden })
  await allow('crm.access')
  const { id: own } = await ask('ada', 'saveSalesTarget', { ...target, scope: 'TEAM', scopeId: team })
  // Without the permission she can still read the target of her own team, and nothing in it is
  // hidden from her.
  expect(await ask('bea', 'readSalesTarget', { target_id: own })).toMatchObject({ hidden: 0 })
  await allow('crm.access', 'crm.revenue')
})

test('a territory is credited with what the customer there has bought, as people knew them when the deal was won', async () => {
  const [north, south] = await Promise.all(
    ['North', 'South'].map(async name => (await ask('ada', 'saveTerritory', { name, publish: true })).id),
  )
  const company = async (name: string, territory_id: string) => {
    const { id } = await ask('ada', 'saveCustomer', { kind: 'COMPANY', name })
    await ask('ada', 'assignCustomer', { customer_id: id, territory_id, reason: 'They are there.' })
    return id as string
  }
  // Two companies in different territories, about to become one customer.
  const [canonical, other] = [await company('Birch', north), await company('Birch Ltd', south)]
  const wonIn = async (scopeId: string) => {
    const territory = { ...target, label: scopeId, scope: 'TERRITORY', scopeId }
    const { id: target_id } = await ask('ada', 'saveSalesTarget', territory)
    return (await ask('ada', 'readSalesTarget', { target_id })).actual
  }
  // The order decides the result: one deal is won before the two are combined and one after, both
  // under the id of the second company.
  await add('Before', '10', { stage_id: idOf('Won'), customer_id: other }, 'ada')
  await combineCustomers(call, canonical, other)
  await add('After', '7', { stage_id: idOf('Won'), customer_id: other }, 'ada')
  // The 10 stays in the south, where the customer was when it was won. The 7 goes north, with the
  // customer the second company has become part of.
  expect([await wonIn(north), await wonIn(south)]).toEqual(['7', '10'])
})

test('whoever has submitted a forecast reads it also when they no longer manage forecasts', async () => {
  await allow('crm.access', 'crm.revenue')
  const { id: target_id, record_revision: targetVersion } = await ask('bea', 'saveSalesTarget', target)
  const scope = { ...forecast, visibility: 'PRIVATE', owner_email: 'bea@example.com' }
  const { id: snapshotId } = await ask('bea', 'saveForecast', scope)
  const submitted = { label: 'Last', target_id, targetVersion, snapshotId, commentary: '', reviewed: true }
  const { id: submission_id } = await ask('bea', 'submitForecast', submitted)
  await allow('crm.access')
  // The submission is what gives access: the same target without it is refused in the next line,
  // and so is submitting again.
  expect(await ask('bea', 'readForecastPlan', { target_id, submission_id })).toHaveProperty('totals')
  expect(await ask('bea', 'readForecastPlan', { target_id })).toBe('403 FORBIDDEN')
  expect(await ask('bea', 'submitForecast', submitted)).toBe('403 FORBIDDEN')
})

test('a deal that was imported since is counted as one of which nobody knows how it stood', async () => {
  const yesterday = new Date(Date.now() - 86_400_000).toISOString().slice(0, 10)
  // As of yesterday, none of the deals existed yet.
  const past = { ...forecast, asOfDate: yesterday }
  const { id: forecast_id } = await ask('ada', 'saveForecast', past)
  const unobserved = async () => (await ask('ada', 'readForecast', { forecast_id })).excluded.unobservedHistory
  // A deal added since is no gap in the history, so 0 is the right start.
  expect(await unobserved()).toBe(0)
  const imported = await add('From a file', '5', {}, 'ada')
  // Sets the mark directly in the workspace, in place of running a real import.
  await door.change({ account: 'ada', email: 'ada@example.com' }, c =>
    c.systemIn('workspace').update('CrmRecord', imported, { is_imported: true }),
  )
  // The same saved forecast now answers differently, so its exclusions are worked out when it is
  // read. The import mark tells that the deal may have existed before it was added here.
  expect(await unobserved()).toBe(1)
})

test('a win that was taken back at once is none, and the true one counts for whoever has the deal by then', async () => {
  // The clock goes weeks ahead below, so a target that ends today would miss the later wins.
  const years = { ...target, endsOn: '2099-12-31' }
  const ofBea = await ask('ada', 'saveSalesTarget', years)
  const ofAda = await ask('ada', 'saveSalesTarget', { ...years, scopeId: 'ada@example.com' })
  const reached = ({ id: target_id }: { id: string }) => ask('ada', 'readSalesTarget', { target_id })
  // Earlier tests have left wins behind, so what counts is the difference from the start. The
  // subtraction also turns the amounts from strings into numbers. It reads bea and ada from the
  // next line, so it must not be called before that has run.
  const since = async () => [(await reached(ofBea)).actual - bea.actual, (await reached(ofAda)).actual - ada.actual]
  const [bea, ada] = [await reached(ofBea), await reached(ofAda)]

  const slip = await add('Clicked by mistake', '30')
  const kept = await add('Cancelled after a day', '4')
  const begun = await add('Added as won by mistake', '500', { stage_id: idOf('Won') })
  for (const id of [slip, kept]) await change(id, { stage_id: idOf('Won') })
  // All three count at first: 30 + 4 + 500.
  expect(await since()).toEqual([534, 0])
  const observed = { ...forecast, closesTo: years.endsOn, owner_email: 'bea@example.com' }
  const { id: snapshotId } = await ask('ada', 'saveForecast', observed)
  const submitted = { label: 'Now', target_id: ofBea.id, targetVersion: ofBea.record_revision, snapshotId }
  const { id: submission_id } = await ask('ada', 'submitForecast', { ...submitted, commentary: '', reviewed: true })
  const plan = () => ask('ada', 'readForecastPlan', { target_id: ofBea.id, submission_id })
  const { totals } = await plan()

  // These two are reopened before the clock moves, the third a day later. That gap is the one
  // thing that sets them apart, so the call of later has to stay between them.
  for (const id of [slip, begun]) await change(id, { stage_id: idOf('New') })
  later(24)
  await change(kept, { stage_id: idOf('New') })
  const next = { owner_email: 'ada@example.com', team_id: null }
  for (const record_id of [slip, kept, begun]) await ask('ada', 'assignRecord', { record_id, ...next })
  later(6 * 7 * 24)
  for (const id of [slip, kept, begun]) await change(id, { stage_id: idOf('Won') }, 'ada')
  // Bea keeps the 4, as that win had stood for a day. The other two count as won by Ada six weeks
  // later: 30 + 500.
  expect(await since()).toEqual([4, 530])
  expect((await plan()).totals).toEqual(totals) // as people saw it then
})

test('nobody knows when a deal was won that came in with a file as a won one', async () => {
  const { id: target_id } = await ask('ada', 'saveSalesTarget', target)
  // Takes the figure from both the target and the plan, as the two must agree on what is left out.
  const closed = async () => [
    (await ask('ada', 'readSalesTarget', { target_id })).actual,
    (await ask('ada', 'readForecastPlan', { target_id })).totals.CLOSED,
  ]
  const before = await closed()
  const imported = await add('Of last year', '9000', { stage_id: idOf('Won') })
  // Shows that the deal counts until it is marked as imported. Otherwise the last check would also
  // pass if it had never counted.
  expect(await closed()).not.toEqual(before)
  await door.change({ account: 'ada', email: 'ada@example.com' }, c =>
    c.systemIn('workspace').update('CrmRecord', imported, { is_imported: true }),
  )
  expect(await closed()).toEqual(before)
})
