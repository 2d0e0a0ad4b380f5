/*
 * Puts online payments together: the records that hold them, the functions for staff and for
 * payers, the job that settles, and the followers that react when orders, invoices or quotes
 * change. Staff get in by their permissions, payers by the token of a link alone. Settings reach
 * the handlers through closures, since a handler itself is called with just its input and a
 * context. Payment records are written as the system, so changes go through the functions and
 * followers here and not through direct edits.
 */
import { z } from 'zod'
import '#server/crm/payments/offerToRules.ts'
import * as functions from '#common/crm/payments/functions.ts'
import { isTaken, PAYMENT_ACTIONS } from '#common/crm/payments/paymentActions.ts'
import { PAYMENT_ORDER_STATES, PAYMENT_PROBLEMS } from '#common/crm/payments/records.ts'
import { connectionState } from '#server/connections/shared/connections.ts'
import { may, on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { id, revision } from '#server/core/inputs.ts'
import { configuresCrm } from '#server/crm/configuration/shared/configuresCrm.ts'
import { openCheckout, readCheckout, settleCheckout } from '#server/crm/payments/checkout.ts'
import { CHECKOUT, checkoutUrlOf } from '#server/crm/payments/checkoutUrl.ts'
import {
  endPaidElsewhere,
  endUnagreed,
  findInvoiceBalances,
  followTakenBack,
  leaveReplaced,
  listInvoiceOrders,
  reservePayment,
} from '#server/crm/payments/invoices.ts'
import { offerToForms } from '#server/crm/payments/offerToForms.ts'
import { stepPayment } from '#server/crm/payments/orders.ts'
import { saveMerchant } from '#server/crm/payments/saveMerchant.ts'
import { settle, settlePayment } from '#server/crm/payments/settle.ts'
import { tellOfPayments } from '#server/crm/payments/tellOfPayments.ts'
import { byLink } from '#server/sharing/shared/publicLinks.ts'

const instant = z.iso.datetime().nullish()
const some = id.nullish()
/**
 * Spaces at the ends are cut before the length is checked. An empty string passes, so the handler
 * has to deal with it.
 */
const secret = z.string().trim().max(2000)

/** Money that customers pay online: for invoices, and with the answers of forms. */
export default feature(functions, f => {
  const { settings } = f
  offerToForms(settings)
  const ofWorkspace = {
    parent: 'Workspace',
    read: 'MANAGE',
    write: 'SYSTEM',
    permissions: { read: 'crm.access' },
  } as const
  f.record('MerchantConnection', {
    ...ofWorkspace,
    fields: { ...connectionState, enabled: z.boolean(), is_replaced: z.boolean(), refundReady: z.boolean() },
    sample: { is_replaced: true },
  })
  // An order is for an invoice through resourceId or for a form through response_id. The amount is
  // in whole rials without leading zeros: '1000' passes, '0' and '0100' do not. The index covers
  // the fields by which invoices, forms and erasure look orders up.
  f.record('PaymentOrder', {
    ...ofWorkspace,
    fields: {
      state: z.enum(PAYMENT_ORDER_STATES),
      state_at: z.iso.datetime(),
      amount: z.string().regex(/^[1-9]\d{0,14}$/),
      label: z.string().max(500),
      resourceId: some,
      booked_before: some,
      customer_id: some,
      response_id: some,
      form_id: some,
      attempt_id: some,
      connection_id: some,
      reference: some,
      paid_at: instant,
      is_unwanted: z.boolean().optional(),
      refundId: some,
      providerRefundStatus: some,
      asked_at: instant,
      problem: z.enum(PAYMENT_PROBLEMS).nullish(),
      look_at: instant,
      ends_at: z.iso.datetime(),
    },
    index: ['resourceId', 'response_id', 'customer_id'],
    sample: { amount: '1000', state: 'CANCELLED' },
  })
  // One try at the gateway, whose authority leads back to its payment page. The amount is kept
  // here as well, because that of the order can change later; where it is absent, openCheckout
  // takes the order's.
  f.record('PaymentAttempt', {
    fields: { order_id: id, connection_id: id, authority: id, amount: id.optional(), is_over: z.boolean() },
    parent: { PaymentOrder: 'order_id' },
    read: 'SYSTEM',
    write: 'SYSTEM',
    isUnwatched: true,
  })

  f.function(
    'saveMerchant',
    {
      input: {
        revision,
        merchantId: secret,
        enabled: z.boolean(),
        refundAccessToken: secret,
        refundTerminalId: secret,
      },
      access: configuresCrm,
      once: 'PAYMENT_CONNECTION',
      inSteps: true,
    },
    (typed, c) => saveMerchant(typed, c, settings),
  )
  f.function(
    'findInvoiceBalances',
    { input: { text: z.string().max(200), resourceId: id.optional() }, access: configuresCrm },
    findInvoiceBalances,
  )
  // Access to the CRM is enough here, because the handler first lists the invoices as the caller
  // and looks for orders of those that come back.
  f.function(
    'listInvoiceOrders',
    { input: { resourceId: z.array(id).max(500) }, access: may('crm.access') },
    listInvoiceOrders,
  )
  // The revision is the one that the caller saw: if the invoice has changed since, the handler
  // refuses it as stale instead of asking for another balance.
  f.function(
    'reservePayment',
    {
      input: { resourceId: id, resourceRevision: z.string().max(50) },
      access: [...configuresCrm, on('CrmAccountingResource', 'resourceId', 'VIEW')],
      once: 'PAYMENT_ORDER',
    },
    reservePayment,
  )
  f.function(
    'stepPayment',
    {
      input: { order_id: id, revision: z.string().max(50), action: z.enum(PAYMENT_ACTIONS) },
      access: [...configuresCrm, on('PaymentOrder', 'order_id', 'MANAGE')],
      once: 'PAYMENT_ACTION',
    },
    stepPayment,
  )
  f.function(
    'readCheckoutUrl',
    { input: { order_id: id }, access: on('PaymentOrder', 'order_id', 'MANAGE') },
    async ({ order_id }, c) => {
      // The link could be written for any order, as it derives from the id. Null keeps it from
      // being shown for one that isTaken turns down.
      const isOpen = isTaken(await c.get('PaymentOrder', order_id))
      return { checkoutUrl: isOpen ? await checkoutUrlOf(order_id, c, settings) : null }
    },
  )

  // The purpose has to be the one that openToPayers gives its links.
  const payer = { input: { token: z.string().max(100) }, access: byLink(CHECKOUT) }
  f.function('readCheckout', payer, readCheckout)
  f.function(
    'openCheckout',
    { ...payer, input: { ...payer.input, amount: z.string().max(15).optional() }, inSteps: true },
    (typed, c) => openCheckout(typed, c, settings),
  )
  // The payer's return and the job below run the same settle, so an order can be settled even if
  // the payer never comes back.
  f.function('settleCheckout', { ...payer, inSteps: true }, (typed, c) => settleCheckout(typed, c, settings))

  f.job(settlePayment, (place, work) => settle(place, work, settings))
  f.follow('PaymentOrder', tellOfPayments)
  // It clears resourceId on the orders of a replaced invoice. The next two find orders by that
  // field, and would otherwise judge old orders by an invoice that merely has the same id.
  f.follow('CrmAccountingResource', leaveReplaced) // before the others
  f.follow('CrmAccountingResource', followTakenBack)
  // If 500000 was asked for and the invoice now owes 300000, the order expires, unless it has an
  // attempt already.
  f.follow('CrmAccountingResource', endPaidElsewhere)
  f.follow('CrmRecord', endUnagreed)
})
