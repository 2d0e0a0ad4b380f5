export const requests = {
  COLLECTION_PROMISE: ['Payment promise', 'وعدهٔ پرداخت', 'Ödeme sözü'],
  COMMISSION_RULE: ['Commission rule', 'قاعدهٔ پورسانت', 'Komisyon kuralı'],
  COMMISSION_PROPOSAL: ['Commission proposal', 'پیشنهاد پورسانت', 'Komisyon önerisi'],
} as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}
