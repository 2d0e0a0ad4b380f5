export const requests = {
  PAYMENT_CONNECTION: ['Payment gateway', 'درگاه پرداخت', 'Ödeme sağlayıcısı'],
  PAYMENT_ORDER: ['Reserved payment', 'پرداخت رزروشده', 'Ayrılan ödeme'],
  PAYMENT_ACTION: ['Step of a payment', 'گام یک پرداخت', 'Bir ödemenin adımı'],
  CHECKOUT: ['Your payment', 'پرداخت شما', 'Ödemeniz'],
} as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}
