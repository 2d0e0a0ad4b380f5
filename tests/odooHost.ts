import { once } from 'node:events'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { json } from 'node:stream/consumers'

/** What opens the company of this host. */
export const odooKey = { login: 'books@example.com', apiKey: 'only-for-the-books' }
export const odooDatabase = 'books'

type Row = Record<string, unknown> & { id: number }
type Domain = (string | [field: string, operator: string, value: unknown])[]

const company = [1, 'Blue Quay']
const euro = [1, 'EUR']
const unit = [1, 'Units']

/** Whether a row fits. "|" joins the two conditions after it. */
function fits(row: Row, domain: Domain) {
  const rest = [...domain]
  const test = (): boolean => {
    const next = rest.shift()!
    if (next === '|') {
      const [one, other] = [test(), test()]
      return one || other
    }
    const [field, operator, wanted] = next as [string, string, unknown]
    const value = Array.isArray(row[field]) && typeof row[field][1] === 'string' ? row[field][0] : row[field]
    if (operator === 'in') return (wanted as unknown[]).includes(value ?? false)
    if (operator === 'ilike') return String(value).toLowerCase().includes(String(wanted).toLowerCase())
    if (operator === '>=') return String(value) >= String(wanted)
    return value === wanted
  }
  while (rest.length) if (!test()) return false
  return true
}

/**
 * Stands for an Odoo 18 with one company. It does what it is asked, and can then lose its next answer, or wait with it. Nobody reaches it while
 * it is away, and nobody signs in once it is closed.
 */
export async function startOdooHost(port = 0) {
  const hooks: { losesNext?: boolean; waits?: Promise<unknown>; isAway?: boolean; isClosed?: boolean } = {}
  const now = () => new Date().toISOString().replace('T', ' ').slice(0, 19)
  const tables: Record<string, Row[]> = {
    'res.company': [{ id: 1, name: 'Blue Quay' }],
    'res.currency': [
      { id: 1, name: 'EUR' },
      { id: 2, name: 'IRR' },
    ],
    'res.partner': [
      {
        id: 7,
        name: 'Sara Kazemi',
        display_name: 'Sara Kazemi',
        parent_id: false,
        company_id: false,
        credit_limit: 500,
      },
      { id: 8, name: 'Linden', display_name: 'Linden', parent_id: false, company_id: false, credit_limit: 5000 },
    ].map(row => ({ ...row, credit: 120, currency_id: euro })),
    'product.product': [
      {
        id: 3,
        name: 'Season pass',
        display_name: '[PASS] Season pass',
        default_code: 'PASS',
        sale_ok: true,
        uom_id: unit,
      },
      { id: 4, name: 'Delivery', display_name: 'Delivery', default_code: false, sale_ok: true, uom_id: unit },
    ].map(row => ({ ...row, company_id: false })),
    'account.tax': [
      { id: 5, name: 'VAT 10%', amount: 10, price_include: false },
      { id: 6, name: 'VAT 10% included', amount: 10, price_include: true },
    ].map(row => ({ ...row, type_tax_use: 'sale', amount_type: 'percent', company_id: company })),
    'account.journal': [{ id: 9, name: 'Customer invoices', type: 'sale', company_id: company }],
    'account.move': [],
    'account.move.line': [],
    'account.payment': [],
    'account.partial.reconcile': [],
  }
  let last = 100

  function create(values: Record<string, unknown>) {
    const id = ++last
    const lines = (values.invoice_line_ids as [0, 0, Record<string, unknown>][]).map(([, , line]) => {
      const subtotal = Math.round(Number(line.quantity) * Number(line.price_unit) * 100) / 100
      const taxed = (line.tax_ids as [[number, number, number[]]])[0][2].length > 0
      return {
        product_id: line.product_id,
        quantity: Number(line.quantity),
        subtotal,
        tax: taxed ? Math.round(subtotal * 10) / 100 : 0,
      }
    })
    const untaxed = lines.reduce((sum, { subtotal }) => sum + subtotal, 0)
    const total = Math.round((untaxed + lines.reduce((sum, { tax }) => sum + tax, 0)) * 100) / 100
    const partner = tables['res.partner']!.find(row => row.id === values.partner_id)!
    const currency = tables['res.currency']!.find(row => row.id === values.currency_id)!
    tables['account.move']!.push({
      ...values,
      id,
      name: '/',
      state: 'draft',
      payment_state: 'not_paid',
      commercial_partner_id: [partner.id, partner.name],
      currency_id: [currency.id, currency.name],
      company_id: company,
      amount_total: total,
      amount_untaxed: untaxed,
      amount_residual: total,
      invoice_date: false,
      invoice_date_due: false,
      write_date: now(),
    })
    for (const line of lines)
      tables['account.move.line']!.push({
        id: ++last,
        move_id: [id, '/'],
        display_type: 'product',
        product_id: line.product_id ? [line.product_id, ''] : false,
        quantity: line.quantity,
        product_uom_id: unit,
        price_subtotal: line.subtotal,
      })
    return id
  }

  function answer(service: string, method: string, args: unknown[]): unknown {
    if (service === 'common')
      return !hooks.isClosed && args[1] === odooKey.login && args[2] === odooKey.apiKey ? 2 : false
    const [database, user, key, model, action, given, options] = args as [
      string,
      number,
      string,
      string,
      string,
      unknown[],
      { fields?: string[]; limit?: number; offset?: number },
    ]
    if (database !== odooDatabase || user !== 2 || key !== odooKey.apiKey)
      throw new Error('odoo.exceptions.AccessDenied')
    if (method !== 'execute_kw' || !tables[model]) throw new Error('odoo.exceptions.UserError')
    if (action === 'create' && model === 'account.move') return create(given[0] as Record<string, unknown>)
    const { fields = [], limit = 80, offset = 0 } = options
    return tables[model]
      .filter(row => fits(row, given[0] as Domain))
      .slice(offset, offset + limit)
      .map(row => Object.fromEntries(['id', ...fields].map(field => [field, row[field] ?? false])))
  }

  const server = createServer((request, response) => {
    void (async () => {
      if (hooks.isAway) return response.socket?.destroy()
      const { params } = (await json(request)) as { params: { service: string; method: string; args: unknown[] } }
      let said: object
      try {
        said = { result: answer(params.service, params.method, params.args) }
      } catch (error) {
        const { message } = error as Error
        said = { error: { message: 'Odoo Server Error', data: { name: message, message } } }
      }
      const isCreated = params.args[4] === 'create'
      if (isCreated) await hooks.waits
      if (isCreated && hooks.losesNext) {
        hooks.losesNext = false
        return response.socket?.destroy()
      }
      return response.writeHead(200, { 'content-type': 'application/json' }).end(JSON.stringify(said))
    })()
  })
  await once(server.listen(port, '127.0.0.1'), 'listening')
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  return {
    hooks,
    /** What stands in its tables, such as "account.move". */
    tables,
    settings: {
      ODOO: JSON.stringify([{ id: 'quay', name: 'Blue Quay', address, database: odooDatabase, company: 1 }]),
    },
    /** Posts an invoice, and takes money for it, or gives some back. A credit note settles it too. */
    pay(id: number, amount: number, { date = '2026-03-01', isCredit = false } = {}) {
      const [invoiceLine, otherLine] = [++last, ++last]
      tables['account.move.line']!.push(
        { id: invoiceLine, move_id: [id, `INV/${id}`], date: '2026-03-01' },
        { id: otherLine, move_id: [++last, ''], date, payment_id: !isCredit && [++last, ''] },
      )
      tables['account.partial.reconcile']!.push({
        id: ++last,
        'debit_move_id.move_id': id,
        debit_move_id: [invoiceLine, ''],
        credit_move_id: [otherLine, ''],
        debit_amount_currency: amount,
      })
      const move = tables['account.move']!.find(row => row.id === id)!
      const rest = Math.round((Number(move.amount_residual) - amount) * 100) / 100
      Object.assign(move, {
        name: `INV/${id}`,
        state: 'posted',
        amount_residual: rest,
        payment_state: rest ? 'partial' : 'paid',
        invoice_date: '2026-03-01',
        invoice_date_due: '2026-04-01',
      })
    },
    async stop() {
      server.closeAllConnections()
      server.close()
      await once(server, 'close')
    },
  }
}
