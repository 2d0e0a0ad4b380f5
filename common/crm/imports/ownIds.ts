import type { Title } from '#common/crm/foundation/sections.ts'
import { foldHead } from '#common/crm/imports/countedIn.ts'

/** What our own files call the ids that they begin with. No other program does, and so each row is known when they come back. */
export const ownIdHeads: Readonly<Record<'CUSTOMER' | 'DEAL' | 'PRODUCT', Title>> = {
  CUSTOMER: ['Ririda customer ID', 'شناسهٔ مشتری در ریریدا', 'Ririda müşteri kimliği'],
  DEAL: ['Ririda deal ID', 'شناسهٔ فرصت فروش در ریریدا', 'Ririda fırsat kimliği'],
  PRODUCT: ['Ririda product ID', 'شناسهٔ محصول در ریریدا', 'Ririda ürün kimliği'],
}

/** Where such ids come from, whichever workspace has given them. */
export const OWN_SOURCE = 'Ririda'

export const isHeadOf = (title: Title | undefined, head = '') =>
  !!title?.some(each => foldHead(each) === foldHead(head))

export const isOwnIdHead = (head: string) => Object.values(ownIdHeads).some(title => isHeadOf(title, head))
