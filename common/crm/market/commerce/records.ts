import type { Decimal } from '#common/core/decimals.ts'
import type { Definition } from '#common/crm/configuration/definitions.ts'

/** In what a shop states its amounts: as its currency says, or in rials or tomans whatever that says. */
export const AMOUNT_UNITS = ['MAJOR', 'RIAL', 'TOMAN'] as const
export type AmountUnit = (typeof AMOUNT_UNITS)[number]

/** Through whom people pay in a shop. The orders hold what that calls the payment. */
export const SHOP_GATEWAYS = ['NONE', 'ZARINPAL', 'IDPAY', 'PAYIR', 'OTHER'] as const
export type ShopGateway = (typeof SHOP_GATEWAYS)[number]

declare module '#common/core/records.ts' {
  interface Records {
    /** A shop elsewhere that tells of its orders. With its secret it signs what it says. */
    CrmCommerceConnection: Definition & {
      /** Such as https://shop.example.com. */
      storeOrigin: string
      /** What it tells is kept. */
      enabled: boolean
      amountUnit: AmountUnit
      paymentProvider: ShopGateway
    }
    /** An order as its shop has last told of it. That it is paid there says nothing of money here. */
    CrmCommerceOrder: {
      connection_id: string
      /** What the shop knows it by, and what people there call it. */
      order_id: string
      number: string
      /** In the words of the shop. */
      status: string
      total?: Decimal | null
      currency?: string
      /** Who has ordered, if they have an account there. */
      buyer_id?: string | null
      /** What the gateway calls the payment. */
      payment_reference?: string | null
      /** An instant: its last change in the shop. */
      changed_at: string
    }
    /** A customer of ours who has an account in a shop. */
    CrmStoreBuyer: {
      connection_id: string
      buyer_id: string
      customer_id: string
    }
  }
}
