export const requests = {
  COLLECTION_PROMISE: ['Payment promise', 'قول پرداخت', 'Ödeme sözü'],
  COMMISSION_RULE: ['Commission rule', 'قاعدهٔ پورسانت', 'Prim kuralı'],
  COMMISSION_PROPOSAL: ['Commission proposal', 'محاسبهٔ پورسانت', 'Prim hesabı'],
} as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}
