import type { Call, Changing } from '#server/core/feature.ts'
import type { Settings } from '#server/core/settings.ts'
import { makePublicLink } from '#server/sharing/shared/publicLinks.ts'

/** What the links to orders are for. */
export const CHECKOUT = 'payment'

/** An order has one link, for which nobody keeps a list: the server can always write it again. */
const tokenOf = async (order_id: string, { signer }: Pick<Call, 'signer'>) => (await signer('payment links'))(order_id)

export const checkoutUrlOf = async (
  order_id: string,
  c: Pick<Call, 'signer'>,
  { ADDRESS }: Pick<Settings, 'ADDRESS'>,
) => `${ADDRESS}/Pay/${await tokenOf(order_id, c)}`

/** Lets whoever gets its address pay an order. */
export const openToPayers = async (order: { id: string; workspace_id: string | null }, c: Changing) =>
  makePublicLink(c, {
    purpose: CHECKOUT,
    kind: 'PaymentOrder',
    record: order,
    from: 'business',
    token: await tokenOf(order.id, c),
  })
