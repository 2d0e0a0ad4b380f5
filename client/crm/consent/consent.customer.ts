import type { CustomerSection } from '#client/crm/customers/shared/CustomerSection.ts'

export default {
  key: 'consent',
  order: 20,
  load: () => import('#client/crm/consent/ConsentPanel.tsx'),
} satisfies CustomerSection
