/**
 * Adds the three-language name of `TIME_ENTRY` to the shared `RequestFamilies` type.
 */
export const requests = {
  TIME_ENTRY: ['Time worked', 'زمان کار', 'Çalışılan süre'],
} as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}
