export const requests = { ROLE: ['Role', 'نقش', 'Rol'] } as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}
