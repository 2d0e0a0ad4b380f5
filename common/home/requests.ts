export const requests = {
  GOAL: ['New goal', 'هدف جدید', 'Yeni hedef'],
} as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}
