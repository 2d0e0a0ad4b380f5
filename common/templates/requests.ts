/**
 * Adds the three-language name of `TASK_FROM_TEMPLATE` to the shared `RequestFamilies` type.
 */
export const requests = {
  TASK_FROM_TEMPLATE: ['Task from a template', 'تسک از قالب', 'Şablondan görev'],
} as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}
