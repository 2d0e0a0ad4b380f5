import { z } from 'zod'
import { isDecimal } from '#common/core/decimals.ts'
import * as functions from '#common/crm/market/commerce/functions.ts'
import { AMOUNT_UNITS, SHOP_GATEWAYS } from '#common/crm/market/commerce/records.ts'
import { readOrigin } from '#common/crm/messaging/channels/readOrigin.ts'
import { wrongInput } from '#server/core/errors.ts'
import { feature } from '#server/core/feature.ts'
import { id, revision } from '#server/core/inputs.ts'
import { saveSecret } from '#server/core/outside/secrets.ts'
import { configuresCrm } from '#server/crm/configuration/shared/configuresCrm.ts'
import { definition } from '#server/crm/configuration/shared/definition.ts'
import { associateStoreBuyer } from '#server/crm/market/commerce/associateStoreBuyer.ts'
import { signedByShop, takeOrder } from '#server/crm/market/commerce/hearShop.ts'

const text = z.string().max(200)
const SECRET = { least: 32, most: 256 }

/** Nobody is 0 there: so shops call those who order without an account. */
const buyerId = z
  .string()
  .regex(/^[1-9]\d{0,19}$/, 'A shop knows its customers by a number.')
  .meta({ examples: ['12'] })

/** Shops elsewhere, which tell of their orders. */
export default feature(functions, f => {
  const { settings } = f
  const ofShop = {
    parent: { CrmCommerceConnection: 'connection_id' },
    read: 'VIEW',
    write: 'SYSTEM',
    permissions: { read: 'crm.access' },
    skipsTrash: true,
  } as const

  const shops = definition(f, 'CrmCommerceConnection', {
    fields: {
      storeOrigin: z
        .string()
        .transform(readOrigin)
        .pipe(z.string('Enter the address of the shop, such as https://shop.example.com.'))
        .meta({ examples: ['https://shop.example.com'] }),
      enabled: z.boolean(),
      amountUnit: z.enum(AMOUNT_UNITS),
      paymentProvider: z.enum(SHOP_GATEWAYS),
    },
    most: 20,
  })
  f.function(
    'saveCommerceConnection',
    {
      ...shops.saving,
      input: { ...shops.saving.input, secret: z.string().trim().max(SECRET.most).optional() },
    },
    async ({ secret = '', ...typed }, c) => {
      if ((secret || !typed.id) && secret.length < SECRET.least)
        throw wrongInput('The webhook secret needs at least 32 characters.')
      const saved = await shops.save(typed, c)
      if (secret) await saveSecret(c.queries, settings, saved.id, secret)
      return saved
    },
  )

  f.record('CrmCommerceOrder', {
    ...ofShop,
    fields: {
      connection_id: id,
      order_id: text,
      number: text,
      status: text,
      total: z
        .string()
        .refine(isDecimal)
        .meta({ examples: ['12.50'] })
        .nullish(),
      currency: text.optional(),
      buyer_id: buyerId.nullish(),
      payment_reference: text.nullish(),
      changed_at: z.iso.datetime(),
    },
    index: ['order_id'],
  })
  f.record('CrmStoreBuyer', {
    ...ofShop,
    fields: { connection_id: id, buyer_id: buyerId, customer_id: id },
    index: ['customer_id', 'buyer_id'],
  })
  f.function(
    'associateStoreBuyer',
    {
      input: { connection_id: id, buyer_id: buyerId, customer_id: id, revision },
      access: configuresCrm,
      once: 'COMMERCE_ASSOCIATION',
    },
    associateStoreBuyer,
  )

  f.path(
    'POST /crm/shops/:connection_id',
    { input: { connection_id: id }, access: signedByShop(settings), changes: true, raw: true, mostMegabytes: 4 },
    takeOrder,
  )
})
