/**
 * Adds clocking and new shifts to the request families, named in English, Persian and Turkish.
 */
export const requests = {
  CLOCK: ['Clocking in or out', 'ثبت ورود یا خروج', 'Mesai başlangıcı veya bitişi'],
  SHIFT: ['New shift', 'شیفت جدید', 'Yeni vardiya'],
} as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}
