/**
 * Names a family of requests in three languages and adds its key to the shared `RequestFamilies`.
 */
export const requests = {
  DASHBOARD_DELIVERY: ['Scheduled delivery', 'ارسال زمان‌بندی‌شده', 'Zamanlanmış gönderim'],
} as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}
