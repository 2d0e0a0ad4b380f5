import { z } from 'zod'
import { subtractDecimals, toDecimal } from '#common/core/decimals.ts'
import type { InvoiceDraft, ProviderChoice, ProviderChoiceKind } from '#common/crm/accounting/invoices/records.ts'
import type { AccountingFacts, AccountingResourceType, InvoiceReceipt } from '#common/crm/accounting/records.ts'
import { askService, ServiceError } from '#server/core/outside/askService.ts'
import type { OdooCompany } from '#server/core/settings.ts'

export interface OdooKey {
  login: string
  apiKey: string
}

/** It says false for what is empty, and names a record with its id. */
const text = z.union([z.string(), z.literal(false)]).transform(said => said || null)
const named = z.union([z.tuple([z.int(), z.string()]), z.literal(false)]).transform(said => said || null)
/** Its sums can end in what binary numbers have left over, as 0.30000000000000004 does. */
const amount = z.number().transform(sum => toDecimal(Number(sum.toPrecision(15))))

const answer = z.object({
  result: z.unknown(),
  error: z
    .object({ message: z.string(), data: z.object({ name: z.string(), message: z.string() }).optional() })
    .optional(),
})

const move = z.object({
  id: z.int(),
  name: text,
  state: z.string(),
  payment_state: text,
  move_type: z.string(),
  commercial_partner_id: named,
  currency_id: named,
  amount_total: amount,
  amount_untaxed: amount,
  amount_residual: amount,
  invoice_date: text,
  invoice_date_due: text,
  /** The invoice that a credit note takes back, if it was made from one. */
  reversed_entry_id: named.optional(),
})
const line = z.object({
  move_id: named,
  product_id: named,
  quantity: amount,
  product_uom_id: named,
  price_subtotal: amount,
})
const payment = z.object({
  id: z.int(),
  name: text,
  date: text,
  amount,
  currency_id: named,
  partner_id: named,
  state: z.string(),
  reconciled_invoice_ids: z.array(z.int()),
})
/** What of a line of one entry has settled a line of another, such as a payment and an invoice. */
const settlement = z.object({
  id: z.int(),
  debit_move_id: named,
  credit_move_id: named,
  debit_amount_currency: amount,
})
const settledLine = z.object({
  id: z.int(),
  move_id: named,
  date: text,
  payment_id: named,
  statement_line_id: named,
})
const account = z.object({
  id: z.int(),
  display_name: z.string(),
  credit_limit: amount.optional(),
  credit: amount.optional(),
  currency_id: named.optional(),
})
const product = z.object({ id: z.int(), default_code: text })

export interface OdooRecord {
  resourceType: AccountingResourceType
  externalId: string
  facts: AccountingFacts
  /** It was deleted there: all else that is known of it stays. */
  isGone?: boolean
}

/** Nobody owes what was deleted. */
const toGone = ({ resourceType, externalId }: Pick<OdooRecord, 'resourceType' | 'externalId'>): OdooRecord => ({
  resourceType,
  externalId,
  isGone: true,
  facts: { status: 'CANCELLED', outstanding: '0' },
})

const PAGE = 200
const paidStates = new Set<string | null>(['paid', 'in_payment'])

function statusOf({ state, payment_state }: z.output<typeof move>) {
  if (state === 'draft') return 'DRAFT'
  if (state === 'cancel') return 'CANCELLED'
  if (payment_state === 'reversed') return 'REVERSED'
  return paidStates.has(payment_state) ? 'PAID' : 'POSTED'
}

const toAccount = ({ id, display_name, credit_limit, credit, currency_id }: z.output<typeof account>): OdooRecord => ({
  resourceType: 'CUSTOMER_ACCOUNT',
  externalId: String(id),
  facts: {
    status: 'ACTIVE',
    label: display_name,
    currency: currency_id?.[1],
    outstanding: credit,
    ...(Number(credit_limit) > 0 && { creditLimit: credit_limit }),
  },
})

const toPayment = (said: z.output<typeof payment>): OdooRecord => ({
  resourceType: 'PAYMENT',
  externalId: String(said.id),
  facts: {
    status: said.state.toUpperCase(),
    number: said.name,
    currency: said.currency_id?.[1],
    total: said.amount,
    issuedOn: said.date,
    accountExternalId: said.partner_id ? String(said.partner_id[0]) : null,
    invoiceExternalId: said.reconciled_invoice_ids.length === 1 ? String(said.reconciled_invoice_ids[0]) : null,
  },
})

/** One company in an Odoo 18, by its JSON-RPC. */
export function openOdoo({ address, database, company }: OdooCompany, { login, apiKey }: OdooKey) {
  async function call(service: string, method: string, args: unknown[]) {
    const json = { jsonrpc: '2.0', method: 'call', id: 1, params: { service, method, args } }
    const said = await askService({ CHANNEL_SERVICES: { ODOO: address } }, 'ODOO', '/jsonrpc', { method: 'POST', json })
    const { data } = answer.safeParse(said)
    if (!data) throw new ServiceError('LOST')
    const { result, error } = data
    if (!error) return result
    // Whatever it refuses, it has taken back.
    const isClosed = error.data?.name.endsWith('AccessDenied')
    throw new ServiceError(isClosed ? 'REFUSED' : 'WRONG', error.data?.message ?? error.message, 200)
  }
  let signedIn: Promise<number> | undefined
  const signIn = () =>
    (signedIn ??= call('common', 'authenticate', [database, login, apiKey, {}]).then(user => {
      if (typeof user !== 'number') throw new ServiceError('REFUSED')
      return user
    }))
  async function ask<Schema extends z.ZodType>(
    schema: Schema,
    model: string,
    method: string,
    args: unknown[],
    options: object = {},
  ): Promise<z.output<Schema>> {
    const context = { allowed_company_ids: [company], lang: 'en_US' }
    const given = [database, await signIn(), apiKey, model, method, args, { context, ...options }]
    const { data } = schema.safeParse(await call('object', 'execute_kw', given))
    // It may have done it all the same.
    if (data === undefined) throw new ServiceError('LOST')
    return data
  }
  const search = <Schema extends z.ZodObject>(schema: Schema, model: string, domain: unknown[], options: object = {}) =>
    ask(z.array(schema), model, 'search_read', [domain], { fields: Object.keys(schema.shape), limit: PAGE, ...options })

  async function readAll<Schema extends z.ZodObject>(schema: Schema, model: string, domain: unknown[]) {
    const all: z.output<Schema>[] = []
    for (let offset = 0; ; offset += PAGE) {
      const rows = await search(schema, model, domain, { offset, order: 'id' })
      all.push(...rows)
      if (rows.length < PAGE) return all
    }
  }
  /** What money has come for each of these invoices. A credit note settles them too, but is none. */
  async function readReceipts(invoices: number[]) {
    const receipts = new Map(invoices.map(id => [id, [] as InvoiceReceipt[]]))
    if (!invoices.length) return receipts
    const ofInvoices = [['debit_move_id.move_id', 'in', invoices]]
    const settlements = await readAll(settlement, 'account.partial.reconcile', ofInvoices)
    const ids = settlements.flatMap(each => [each.debit_move_id?.[0] ?? [], each.credit_move_id?.[0] ?? []].flat())
    const lines = ids.length ? await readAll(settledLine, 'account.move.line', [['id', 'in', [...new Set(ids)]]]) : []
    const byId = new Map(lines.map(each => [each.id, each]))
    for (const { debit_move_id, credit_move_id, debit_amount_currency } of settlements) {
      const from = byId.get(credit_move_id?.[0] ?? 0)
      const invoice = byId.get(debit_move_id?.[0] ?? 0)?.move_id?.[0] ?? 0
      if (from?.payment_id || from?.statement_line_id)
        receipts.get(invoice)?.push({ amount: debit_amount_currency, on: from.date })
    }
    return receipts
  }
  /** Invoices with their lines. */
  async function describe(moves: z.output<typeof move>[], payments: z.output<typeof payment>[]) {
    if (!moves.length) return []
    const ofMoves = [
      ['move_id', 'in', moves.map(({ id }) => id)],
      ['display_type', '=', 'product'],
    ]
    const lines = await readAll(line, 'account.move.line', ofMoves)
    const productIds = [...new Set(lines.flatMap(({ product_id }) => product_id?.[0] ?? []))]
    const products = productIds.length ? await readAll(product, 'product.product', [['id', 'in', productIds]]) : []
    const codes = new Map(products.map(({ id, default_code }) => [id, default_code]))
    const settled = moves.filter(each => each.move_type === 'out_invoice' && each.amount_total !== each.amount_residual)
    const receipts = await readReceipts(settled.map(({ id }) => id))
    const paidOn = (id: number) =>
      payments
        .filter(({ reconciled_invoice_ids }) => reconciled_invoice_ids.includes(id))
        .map(({ date }) => date ?? '')
        .toSorted()
        .at(-1)
    return moves.map((each): OdooRecord => {
      const { id, name, move_type, currency_id, amount_total: total, amount_residual: outstanding } = each
      return {
        resourceType: move_type === 'out_refund' ? 'CREDIT_NOTE' : 'INVOICE',
        externalId: String(id),
        facts: {
          status: statusOf(each),
          number: name === '/' ? null : name,
          currency: currency_id?.[1],
          total,
          outstanding,
          paid: subtractDecimals(total, outstanding),
          net: each.amount_untaxed,
          accountExternalId: each.commercial_partner_id ? String(each.commercial_partner_id[0]) : null,
          invoiceExternalId: each.reversed_entry_id ? String(each.reversed_entry_id[0]) : null,
          issuedOn: each.invoice_date,
          dueOn: each.invoice_date_due,
          paidOn: paidOn(id) ?? null,
          lines: lines
            .filter(({ move_id }) => move_id?.[0] === id)
            .map(({ product_id, quantity, product_uom_id, price_subtotal: net }) => ({
              productCode: product_id && codes.get(product_id[0]),
              quantity,
              unit: product_uom_id?.[1],
              net,
            })),
          receipts: receipts.get(id),
        },
      }
    })
  }
  const types = ['move_type', 'in', ['out_invoice', 'out_refund']]
  const ofCompany = ['company_id', 'in', [false, company]]

  return {
    /** What the company is called there. It changes nothing. */
    async check() {
      const [found] = await search(z.object({ id: z.int(), name: z.string() }), 'res.company', [['id', '=', company]])
      if (!found) throw new ServiceError('REFUSED')
      return found.name
    },

    /** Customers there whose name has these words. */
    findAccounts: async (words: string) =>
      (
        await search(account, 'res.partner', [['name', 'ilike', words], ['parent_id', '=', false], ofCompany], {
          limit: 20,
          order: 'name',
        })
      ).map(toAccount),
    readAccount: async (id: string) =>
      (await search(account, 'res.partner', [['id', '=', Number(id)]])).map(toAccount)[0],

    /** What a draft can name: products, taxes and sales journals. */
    async findChoices(kind: ProviderChoiceKind, words: string, offset: number): Promise<ProviderChoice[]> {
      const query = words ? [['name', 'ilike', words]] : []
      const page = { offset, limit: 21, order: 'name' }
      if (kind === 'PRODUCT') {
        const item = z.object({ id: z.int(), display_name: z.string(), uom_id: named })
        const found = await search(item, 'product.product', [...query, ['sale_ok', '=', true], ofCompany], page)
        return found.map(({ id, display_name, uom_id }) => ({
          id,
          name: display_name,
          ...(uom_id && { unit: uom_id[1], uomId: uom_id[0] }),
        }))
      }
      if (kind === 'TAX') {
        const tax = z.object({ id: z.int(), name: z.string(), amount, price_include: z.boolean() })
        const domain = [
          ...query,
          ['type_tax_use', '=', 'sale'],
          ['amount_type', '=', 'percent'],
          ['company_id', '=', company],
        ]
        return (await search(tax, 'account.tax', domain, page)).map(({ id, name, amount: rate, price_include }) => ({
          id,
          name,
          rate,
          priceIncluded: price_include,
        }))
      }
      const journal = z.object({ id: z.int(), name: z.string() })
      return search(journal, 'account.journal', [...query, ['type', '=', 'sale'], ['company_id', '=', company]], page)
    },

    /** Makes a draft. It bears the id of our operation, by which `findDraft` finds it if the answer is lost. */
    async createDraft({ operation_id, partner, journalId, currency, lines }: InvoiceDraft) {
      // Until here nothing can have been made.
      const [money] = await search(z.object({ id: z.int() }), 'res.currency', [['name', '=', currency]]).catch(
        (error: unknown) => {
          throw error instanceof ServiceError && error.outcome === 'LOST' ? new ServiceError('UNREACHED') : error
        },
      )
      if (!money) throw new ServiceError('WRONG', `There is no ${currency} in Odoo.`)
      const values = {
        move_type: 'out_invoice',
        ref: operation_id,
        partner_id: Number(partner),
        currency_id: money.id,
        ...(journalId && { journal_id: journalId }),
        invoice_line_ids: lines.map(({ name, productId, uomId, taxId, quantity, price }) => [
          0,
          0,
          {
            name,
            ...(productId && { product_id: productId }),
            ...(uomId && { product_uom_id: uomId }),
            quantity: Number(quantity),
            price_unit: Number(price),
            tax_ids: [[6, 0, taxId ? [taxId] : []]],
          },
        ]),
      }
      return String(await ask(z.int(), 'account.move', 'create', [values]))
    },
    async findDraft(operation_id: string) {
      const [found] = await search(z.object({ id: z.int() }), 'account.move', [['ref', '=', operation_id]])
      return found && String(found.id)
    },

    /**
     * What these customers were invoiced and have paid, as far as it has changed since an instant. Those of `open` are read in any case: a
     * payment does not count as a change of its invoice, and nobody hears of one that was deleted.
     */
    async readBooks(
      partners: readonly string[],
      since: string | null,
      open: readonly Pick<OdooRecord, 'resourceType' | 'externalId'>[],
    ): Promise<OdooRecord[]> {
      if (!partners.length) return []
      const ids = partners.map(Number)
      const openIds = open.map(({ externalId }) => Number(externalId))
      const after = since?.replace('T', ' ').slice(0, 19)
      const changed = after ? ['|', ['write_date', '>=', after], ['id', 'in', openIds]] : []
      const ofPartners = ['commercial_partner_id', 'in', ids]
      const moves = await readAll(move, 'account.move', [...changed, ofPartners, types, ['company_id', '=', company]])
      const unread = openIds.filter(id => !moves.some(each => each.id === id))
      // By now they are others', of whom nobody has asked us to read anything.
      const passedOn = unread.length ? await readAll(move, 'account.move', [['id', 'in', unread]]) : []
      const there = new Set([...moves, ...passedOn].map(({ id }) => id))
      const gone = open.filter(({ externalId }) => !there.has(Number(externalId))).map(toGone)
      const payments = await readAll(payment, 'account.payment', [
        ...(after ? [['write_date', '>=', after]] : []),
        ['partner_id', 'in', ids],
        ['payment_type', '=', 'inbound'],
        ['company_id', '=', company],
      ])
      const accounts = await readAll(account, 'res.partner', [['id', 'in', ids]])
      return [
        ...accounts.map(toAccount),
        ...(await describe([...moves, ...passedOn], payments)),
        ...gone,
        ...payments.map(toPayment),
      ]
    },

    /** Some of them as they stand now, with their credit notes. */
    async readInvoices(invoices: readonly string[]): Promise<OdooRecord[]> {
      const ids = invoices.map(Number)
      const found = await readAll(move, 'account.move', [
        '|',
        ['id', 'in', ids],
        ['reversed_entry_id', 'in', ids],
        types,
      ])
      const gone = invoices.filter(id => !found.some(each => each.id === Number(id)))
      return [
        ...(await describe(found, [])),
        ...gone.map(externalId => toGone({ resourceType: 'INVOICE', externalId })),
      ]
    },
  }
}
export type Odoo = ReturnType<typeof openOdoo>
