import { openCalls } from '#tests/benchCalls.ts'
import type { Piece } from '#tests/openBench.ts'

const ITEMS = 200

/** A quotation of 200 items: its total follows each key, and it is there to be printed. */
const measureQuotations: Piece = async ({ server, visit, settle, report, count }) => {
  const ask = async (name: string, input: object) =>
    JSON.parse(await openCalls(server.address, 'ada')('POST', `/functions/${name}`, input)).data
  const customer = await ask('saveCustomer', { kind: 'COMPANY', name: 'Linden', contact_points: [] })
  const lines = Array.from({ length: ITEMS }, (_, at) => ({
    name: `Part ${at + 1}, with all that belongs to it`,
    unit: 'item',
    quantity: String(at + 1),
    unitPrice: `${at * 37}.25`,
    discountBps: 1250,
    taxBps: 900,
  }))
  const offer = { currency: 'EUR', terms: 'Payment within 30 days.', validUntil: null, lines }
  const { record_id } = await ask('saveQuoteVersion', { title: 'A ship', customer_id: customer.id, document: offer })

  const page = await visit(`/CRM?section=quotes&record=${record_id}`, { person: 'ada' })
  await page.getByRole('button', { name: 'Output this version' }).waitFor()
  await settle(page)
  const print = page.getByRole('button', { name: 'Output this version' })
  await print.hover()
  await settle(page)
  const opened = await print.evaluate(async button => {
    const start = performance.now()
    ;(button as HTMLElement).click()
    const isThere = () =>
      document.querySelector<HTMLIFrameElement>('iframe[srcdoc]')?.contentDocument?.querySelector('td')
    while (!isThere()) await new Promise(requestAnimationFrame)
    return performance.now() - start
  })
  report('a quotation of 200 items opens as a page to print', opened, 'ms', { atMost: 300 })
  await page.keyboard.press('Escape')

  await page.getByRole('button', { name: 'New version' }).click()
  const price = page.getByRole('group', { name: 'Item 50' }).getByLabel('Price')
  await price.fill('1')
  await settle(page)
  const keys = await price.evaluate(
    async (input: HTMLInputElement, times) => {
      const total = () => document.querySelector('[role=dialog] .quote-total')!.textContent
      const keys: number[] = []
      for (let at = 0; at < times; at++) {
        const before = total()
        const start = performance.now()
        input.setRangeText(String(at + 2), 0, input.value.length)
        input.dispatchEvent(new InputEvent('input', { bubbles: true }))
        for (let turn = 0; total() === before; turn++) {
          if (turn > 1000) throw new Error('The total has not followed.')
          await Promise.resolve()
        }
        document.body.getBoundingClientRect() // with all that the browser has to lay out again
        keys.push(performance.now() - start)
        await new Promise(requestAnimationFrame)
      }
      return keys
    },
    count(40) + 5,
  )
  const settled = keys.slice(5).toSorted((one, other) => one - other)
  report('… and its total follows a key', settled[Math.floor(settled.length / 2)]!, 'ms', { atMost: 16 })
}
export default measureQuotations
