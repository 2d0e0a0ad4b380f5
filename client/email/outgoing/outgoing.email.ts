import type { EmailSection } from '#client/email/shared/EmailSection.ts'

export default {
  key: 'OUTGOING',
  title: ['Outgoing', 'ارسالی', 'Giden'],
  order: 50,
  load: () => import('#client/email/outgoing/NativeEmailOutgoing.tsx'),
} satisfies EmailSection
