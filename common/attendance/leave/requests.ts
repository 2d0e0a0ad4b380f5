/**
 * Adds the leave request to the shared families, in three languages.
 */
export const requests = {
  LEAVE: ['Leave request', 'درخواست مرخصی', 'İzin isteği'],
} as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}
