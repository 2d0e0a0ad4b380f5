import type { Page } from 'playwright-core'
import type { RecordOf } from '#common/core/records.ts'
import { letMembersUseCrm, openCalls } from '#tests/benchCalls.ts'
import type { Bench, Piece } from '#tests/openBench.ts'

const stages = ['Enquiry', 'Offer', 'Talks', 'Contract', 'Won', 'Lost']

/** Copies a deal of Bea: 2,000 more are hers, and the others belong to 49 colleagues. */
async function fill({ server, database, count }: Pick<Bench, 'server' | 'database' | 'count'>) {
  await letMembersUseCrm(server.address)
  await database.query(
    `insert into record (kind, id, home, parent, place, author, doc)
    select 'CrmCustomer', 'client-' || n, 'workspace', 'workspace', 'workspace', 'ada@example.com', jsonb_build_object(
      'kind', 'COMPANY', 'name', 'Customer ' || n, 'contact_points', '[]'::jsonb, 'contact_keys', '[]'::jsonb,
      'owner_email', 'ada@example.com')
    from generate_series(1, $1) n`,
    [count(20_000)],
  )
  const ask = async <Answer>(person: string, name: string, input: object) =>
    (JSON.parse(await openCalls(server.address, person)('POST', `/functions/${name}`, input)) as { data: Answer }).data
  const pipeline = await ask<RecordOf<'CrmPipeline'>>('ada', 'configurePipeline', {
    name: 'Sales',
    stages: stages.map((name, at) => {
      const category = at < 4 ? 'OPEN' : name.toUpperCase()
      return { key: name, name, category, probability: 50 }
    }),
  })
  const deal = { kind: 'DEAL', title: 'First', amount: '10', currency: 'EUR', customer_id: 'client-1' }
  const { id } = await ask<RecordOf<'CrmRecord'>>('bea', 'saveRecord', { ...deal, stage_id: pipeline.stages[0]!.id })
  const ids = pipeline.stages.map(stage => stage.id)
  await database.query(
    `insert into record (kind, id, home, parent, place, readers, circle, author, series, doc, keys)
    select kind, 'deal-' || n, home, parent, place, readers, replace(circle::text, 'bea@example.com', owner)::text[], owner, ($2::text[])[stage],
      doc || jsonb_build_object('title', 'Deal ' || n, 'owner_email', owner, 'stage_id', ($2::text[])[stage],
        'status', (array['OPEN','OPEN','OPEN','OPEN','WON','LOST'])[stage], 'amount', (n * 7919 % 100000)::text,
        'customer_id', 'client-' || 1 + n % $3), keys
    from record, generate_series(1, $1) n,
      lateral (select 1 + n % 6 stage, case when n % 25 = 0 then 'bea@example.com' else 'p' || n % 49 || '@example.com' end owner) x
    where id = $4`,
    [count(50_000), ids, count(20_000), id],
  )
  await database.query('vacuum analyze record')
}

/** Presses something, and answers how long it takes until the page shows what that is to bring. */
const pressUntil = (page: Page, link: string, shown: string) =>
  page.getByRole('link', { name: link }).evaluate(async (element, shown) => {
    const start = performance.now()
    ;(element as HTMLElement).click()
    while (!document.querySelector(shown)) await new Promise(requestAnimationFrame)
    return performance.now() - start
  }, shown)

/** Moves the first card a column on, and answers how long it takes from the key that drops it until it stands there. */
async function moveCard(page: Page) {
  const card = page.locator('.board-card a').first()
  const address = await card.getAttribute('href')
  await card.focus()
  await page.keyboard.press('Space')
  await page.locator('.board-card.is-dragged').waitFor()
  await page.keyboard.press('ArrowRight')
  await page.locator('.board-column').nth(1).locator('.is-target').waitFor()
  await page.waitForTimeout(500) // until it hangs there
  await page.evaluate(address => {
    const stands = () =>
      !document.querySelector('.is-dragged') &&
      document.querySelectorAll('.board-column')[1]!.querySelector(`a[href="${address}"]`)
    const dropped = new Promise<number>(resolve => {
      const look = (start: number) => {
        const time = performance.now() - start
        if (stands()) resolve(time)
        else if (time > 10_000) resolve(NaN)
        else requestAnimationFrame(() => look(start))
      }
      const drop = ({ timeStamp }: Event) => requestAnimationFrame(() => look(timeStamp))
      addEventListener('keydown', drop, { once: true, capture: true })
    })
    Object.assign(window, { dropped })
  }, address)
  await page.keyboard.press('Space')
  return page.evaluate(() => (window as never as { dropped: Promise<number> }).dropped)
}

/** Lists and a board of deals, among 50,000 records of fifty people. */
const measureCustomers: Piece = async bench => {
  const { visit, settle, report } = bench
  await fill(bench)
  for (const person of ['bea', 'ada']) {
    const whose = person === 'ada' ? 'all 50,000 deals' : '2,000 of 50,000 deals'
    const page = await visit('/CRM?section=tickets', { person })
    await settle(page)
    const opened = await pressUntil(page, 'Deals', '.board-card')
    report(`a board of ${whose} opens`, opened, 'ms', person === 'bea' ? { atMost: 250 } : undefined)
    report('… a card that somebody drops there stands', await moveCard(page), 'ms', { atMost: 50 })
    await page.getByRole('button', { name: /^View:/ }).click()
    await page.getByRole('menuitemradio', { name: 'List' }).click()
    await page.locator('.row-table-title').first().waitFor()
    await settle(page)
    const first = await page.locator('.row-table-title').first().innerText()
    const sorted = await page.getByRole('button', { name: 'Amount', exact: true }).evaluate(async (element, first) => {
      const start = performance.now()
      ;(element as HTMLElement).click()
      const title = () => document.querySelector('.row-table-title')?.textContent ?? first
      while (title() === first) await new Promise(requestAnimationFrame)
      return performance.now() - start
    }, first)
    report(`a list of ${whose} is sorted by amount`, sorted, 'ms', { atMost: 150 })
  }
}
export default measureCustomers
