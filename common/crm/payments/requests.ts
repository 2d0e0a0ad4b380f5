/**
 * Titles payment requests in three languages and merges their keys into `RequestFamilies`.
 */
export const requests = {
  PAYMENT_CONNECTION: ['Payment gateway', 'حساب پرداخت آنلاین', 'Zarinpal hesabı'],
  PAYMENT_ORDER: ['Reserved payment', 'درخواست پرداخت', 'Hazırlanan ödeme'],
  PAYMENT_ACTION: ['Step of a payment', 'تغییر یک پرداخت', 'Ödeme işlemi'],
  CHECKOUT: ['Your payment', 'پرداخت شما', 'Ödemeniz'],
} as const

/**
 * An interface can't extend `typeof requests` directly.
 */
type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}
