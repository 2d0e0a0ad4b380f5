/**
 * Names two request families in English, Persian and Turkish and adds them to `RequestFamilies`.
 */
export const requests = {
  SPRINT: ['New sprint', 'اسپرینت جدید', 'Yeni sprint'],
  SPRINT_END: ['End of a sprint', 'پایان اسپرینت', 'Sprint sonu'],
} as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}
