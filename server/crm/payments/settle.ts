import type { RecordOf } from '#common/core/records.ts'
import { isPayable } from '#common/crm/payments/paymentActions.ts'
import type { PaymentOrderState, PaymentProblem } from '#common/crm/payments/records.ts'
import { ConnectionError } from '#server/connections/shared/connections.ts'
import { Refusal } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { job } from '#server/core/jobs/jobs.ts'
import { ServiceError } from '#server/core/outside/askService.ts'
import type { Settings } from '#server/core/settings.ts'
import { isStillOwed } from '#server/crm/payments/isStillOwed.ts'
import { openAttempt } from '#server/crm/payments/openAttempt.ts'
import { type PaidSession, PaymentRefused, TOO_LATE_TO_REVERSE } from '#server/crm/payments/openZarinpal.ts'
import { type Stores, withMerchant } from '#server/crm/payments/withMerchant.ts'

type Order = RecordOf<'PaymentOrder'>
type Patch = Partial<Omit<Order, 'id'>>

export interface OrderPlace {
  workspace: string
  order_id: string
}

/** `at`: it comes from an earlier look, and is for nothing if somebody has looked since. */
export const settlePayment = job<OrderPlace & { at?: string }>('settlePayment', { about: 'order_id', mostAtOnce: 6 })

const MINUTE_MS = 60_000
const DAY_MS = 24 * 60 * MINUTE_MS
/** By then the gateway knows of what it was asked for. */
const KNOWN_AFTER_MS = 60 * MINUTE_MS

const ageOf = (instant: string) => Date.now() - Date.parse(instant)
/** Soon at first, and less and less often. */
const nextLook = (since: string) =>
  new Date(Date.now() + Math.min(Math.max(ageOf(since) / 4, MINUTE_MS), DAY_MS / 4)).toISOString()

/** Why nothing has come of a step. Without an answer that is not known, and this answers nothing. */
function problemOf(error: unknown): PaymentProblem | undefined {
  if (error instanceof ConnectionError && error.problem === 'UNAVAILABLE') return 'UNAVAILABLE'
  if (error instanceof Refusal) return 'REFUSED'
  if (error instanceof ServiceError && error.outcome === 'WRONG') return 'NOT_TAKEN'
  if (error instanceof PaymentRefused) return error.code === TOO_LATE_TO_REVERSE ? 'TOO_LATE' : 'NOT_TAKEN'
}

const beingPaid: PaymentOrderState[] = ['PENDING', 'VERIFYING', 'VERIFY_UNKNOWN']
/** Somebody may have paid it, and the gateway says whether they have. */
export const isBeingPaid = (state: PaymentOrderState) => beingPaid.includes(state)

/**
 * Brings an order on as far as the gateway lets it. Whatever it is asked for stands in the order before, so this goes on after a restart, and
 * two may be at it at once: what could happen twice is asked for by only one of them, and later looked up.
 */
export async function settle(
  { workspace, order_id, at }: OrderPlace & { at?: string },
  stores: Stores,
  settings: Settings,
) {
  const order = await stores.change(c => c.systemIn(workspace).get('PaymentOrder', order_id))
  if (at && order.look_at !== at) return
  const { state, reference, ends_at } = order
  const settling = new Settling(order, stores, settings)
  if (state === 'READY' || state === 'SUBMITTING' || (state === 'UNKNOWN' && !reference)) {
    if (ageOf(ends_at) > 0) return settling.expire()
    return state === 'READY' ? undefined : settling.submit()
  }
  if (state === 'REVERSING' || state === 'UNKNOWN') return settling.reverse()
  if (/^REFUND(ING|_CHECKING|_UNKNOWN)$/.test(state)) return settling.refund()
  if (isBeingPaid(state)) return settling.verify()
}

class Settling {
  readonly #order: Order
  readonly #stores: Stores
  readonly #settings: Settings
  readonly #workspace: string
  constructor(order: Order, stores: Stores, settings: Settings) {
    this.#order = order
    this.#stores = stores
    this.#settings = settings
    this.#workspace = order.workspace_id!
  }

  /** Notes what has come of it, unless somebody has been faster: `fits` says whether the order still waits for this. */
  #note(
    state: PaymentOrderState,
    patch: Patch = {},
    fits: (now: Order) => boolean = now => now.state === this.#order.state,
  ) {
    return this.#stores.change(async c => {
      let isOurs = false
      const inside = c.systemIn(this.#workspace)
      const saved = await inside.update('PaymentOrder', this.#order.id, async now => {
        isOurs = fits(now)
        if (!isOurs) return {}
        const look_at = isPayable(state) ? await lookForPayer(now, inside) : null
        return {
          problem: null,
          look_at,
          ...patch,
          state,
          ...(state !== now.state && { state_at: new Date().toISOString() }),
        }
      })
      if (isOurs) await startLook(saved, c)
    })
  }

  #ask: <Result>(connection: string, work: Parameters<typeof withMerchant<Result>>[3]) => Promise<Result> = (
    id,
    work,
  ) => withMerchant(this.#stores, this.#settings, { id, workspace: this.#workspace }, work)

  expire = () => this.#note('EXPIRED')

  /** Nobody has seen a way to pay whose name got lost, so another one can be opened. */
  async submit() {
    const { id, updated_date } = this.#order
    try {
      await openAttempt({ workspace: this.#workspace, order_id: id }, this.#stores, this.#settings)
      await this.#note('PENDING')
    } catch (error) {
      const problem = problemOf(error)
      if (!problem) await this.#note('UNKNOWN', { look_at: nextLook(updated_date) })
      else await this.#note(problem === 'NOT_TAKEN' ? 'REJECTED' : 'READY', { problem })
    }
  }

  /** Takes the first payment of the order. All others go back to whoever has paid. */
  async verify() {
    const { id: order_id, attempt_id, ends_at, asked_at } = this.#order
    const attempts = await this.#stores.change(c =>
      c.systemIn(this.#workspace).list('PaymentAttempt', { query: { order_id, is_over: false }, sort: 'created_date' }),
    )
    let problem: PaymentProblem | undefined
    let paid = attempts.find(({ id }) => id === attempt_id)
    for (const attempt of paid ? [] : attempts) {
      try {
        const status = await this.#ask(attempt.connection_id, (gateway, key) => gateway.look(key, attempt.authority))
        if (status === 'PAID' || status === 'VERIFIED') {
          paid = attempt
          break
        }
        if (status !== 'IN_BANK' || ageOf(attempt.created_date) > DAY_MS) await this.#end(attempt)
      } catch (error) {
        if (error instanceof PaymentRefused) await this.#end(attempt)
        else problem = problemOf(error) ?? 'UNAVAILABLE'
      }
    }
    if (!paid)
      return this.#note(
        ageOf(ends_at) > 0 ? 'EXPIRED' : 'PENDING',
        { problem: problem ?? null },
        // Another look may have found a payment meanwhile.
        now => isBeingPaid(now.state) && !now.attempt_id,
      )

    const found = paid
    const claimed = await this.#stores.change(async c => {
      const inside = c.systemIn(this.#workspace)
      const isOwed = await isStillOwed(this.#order, inside)
      const now = new Date().toISOString()
      // If the server ends before the gateway answers, somebody has to look again.
      const look_at = nextLook(now)
      const saved = await inside.update('PaymentOrder', order_id, (order): Patch => {
        if (!isBeingPaid(order.state) || order.attempt_id) return {}
        if (!isOwed) return { state: 'EXPIRED', state_at: now, look_at: null }
        const { id: attempt_id, connection_id } = found
        return { state: 'VERIFYING', state_at: now, attempt_id, connection_id, asked_at: now, look_at }
      })
      if (saved.look_at === look_at) await startLook(saved, c)
      return saved
    })
    if (claimed.attempt_id !== found.id || !isBeingPaid(claimed.state)) return
    const isOurs = (now: Order) => now.attempt_id === found.id && !now.paid_at
    try {
      const { authority, amount = this.#order.amount } = found
      const reference = await this.#ask(found.connection_id, (gateway, key) =>
        gateway.verify(key, { authority, amount }),
      )
      await this.#note('PAID', { amount, reference, paid_at: new Date().toISOString() }, isOurs)
    } catch (error) {
      if (error instanceof PaymentRefused) {
        // Comes first: if the server ends in between, another one can be taken all the same.
        await this.#note('PENDING', { attempt_id: null }, isOurs)
        await this.#end(found)
      } else
        await this.#note(
          'VERIFY_UNKNOWN',
          { look_at: nextLook(asked_at ?? found.created_date), problem: problemOf(error) ?? null },
          isOurs,
        )
    }
  }

  #end = ({ id }: RecordOf<'PaymentAttempt'>) =>
    this.#stores.change(c => c.systemIn(this.#workspace).update('PaymentAttempt', id, { is_over: true }))

  /** Only whoever gets this asks for what could happen twice. */
  async #claim(patch: Patch = {}) {
    let isOurs = false
    await this.#stores.change(c =>
      c.systemIn(this.#workspace).update('PaymentOrder', this.#order.id, now => {
        isOurs = now.state === this.#order.state && !now.asked_at
        return isOurs ? { ...patch, asked_at: new Date().toISOString() } : {}
      }),
    )
    return isOurs
  }

  #paidAt = () =>
    this.#stores.change(c => c.systemIn(this.#workspace).get('PaymentAttempt', this.#order.attempt_id ?? ''))

  async reverse() {
    const { connection_id, authority } = await this.#paidAt()
    const { asked_at } = this.#order
    if (!asked_at) {
      if (!(await this.#claim())) return
      // Somebody may have looked meanwhile, and found nothing yet.
      const isOurs = ({ state }: Order) => state === 'REVERSING' || state === 'UNKNOWN'
      try {
        await this.#ask(connection_id, (gateway, key) => gateway.reverse(key, authority))
        await this.#note('REVERSED', {}, isOurs)
      } catch (error) {
        const problem = problemOf(error)
        if (problem) await this.#note('PAID', { problem }, isOurs)
        else await this.#note('UNKNOWN', { look_at: nextLook(new Date().toISOString()) })
      }
      return
    }
    const status = await this.#ask(connection_id, (gateway, key) => gateway.look(key, authority)).catch(() => undefined)
    if (status === 'REVERSED') await this.#note('REVERSED')
    else if (status && ageOf(asked_at) > KNOWN_AFTER_MS) await this.#note('PAID', { problem: 'NOT_TAKEN' })
    else await this.#note('UNKNOWN', { look_at: nextLook(asked_at) })
  }

  /** Looks whether it was asked for already, and asks only if not. */
  async refund() {
    const { connection_id } = await this.#paidAt()
    const { asked_at, refundId, reference, amount, providerRefundStatus } = this.#order
    let session: PaidSession | undefined
    try {
      session = await this.#ask(connection_id, (gateway, key) =>
        gateway.find(key, refundId ? { id: refundId } : { reference: reference ?? '' }),
      )
    } catch (error) {
      const problem = problemOf(error) ?? 'UNAVAILABLE'
      if (providerRefundStatus) await this.#note('REFUND_REQUESTED', { problem })
      else if (asked_at) await this.#note('REFUND_UNKNOWN', { problem, look_at: nextLook(asked_at) })
      else await this.#note('PAID', { problem })
      return
    }
    const status = session?.refundStatus ?? providerRefundStatus
    if (status)
      return this.#note('REFUND_REQUESTED', { refundId: session?.id ?? refundId, providerRefundStatus: status })
    if (asked_at) {
      const isKnown = ageOf(asked_at) > KNOWN_AFTER_MS
      return isKnown
        ? this.#note('PAID', { problem: 'NOT_TAKEN', refundId: null })
        : this.#note('REFUND_UNKNOWN', { look_at: nextLook(asked_at) })
    }
    if (!session || String(session.amount) !== amount) return this.#note('PAID', { problem: 'NOT_TAKEN' })
    const whole = session
    if (!(await this.#claim({ refundId: whole.id }))) return
    const isOurs = ({ state }: Order) => /^REFUND(ING|_CHECKING|_UNKNOWN)$/.test(state)
    try {
      const asked = await this.#ask(connection_id, (gateway, key) => gateway.refund(key, whole))
      await this.#note('REFUND_REQUESTED', { providerRefundStatus: asked?.refundStatus ?? 'REQUESTED' }, isOurs)
    } catch (error) {
      const problem = problemOf(error)
      if (problem) await this.#note('PAID', { problem, refundId: null }, isOurs)
      else await this.#note('REFUND_UNKNOWN', { look_at: nextLook(new Date().toISOString()) })
    }
  }
}

/** When to look again at an order that somebody may be paying, or else at its end. */
async function lookForPayer({ id: order_id, ends_at }: Order, inside: Pick<Changing, 'list'>) {
  const query = { order_id, is_over: false }
  const [last] = await inside.list('PaymentAttempt', { query, sort: '-created_date', limit: 1 })
  const next = last && nextLook(last.created_date)
  return next && next < ends_at ? next : ends_at
}

const startLook = async ({ id: order_id, workspace_id, look_at: at }: Order, c: Changing) =>
  at && (await c.start(settlePayment, { workspace: workspace_id!, order_id, at }, { after: new Date(at) }))

/** From now on the server looks by itself whether an order has been paid, also if nobody comes back. */
export async function watchOrder({ workspace, order_id }: OrderPlace, c: Changing) {
  const inside = c.systemIn(workspace)
  const order = await inside.update('PaymentOrder', order_id, async now =>
    isPayable(now.state) ? { look_at: await lookForPayer(now, inside) } : {},
  )
  if (isPayable(order.state)) await startLook(order, c)
}
