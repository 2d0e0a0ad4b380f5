import type { CustomerSection } from '#client/crm/customers/shared/CustomerSection.ts'

export default {
  key: 'sources',
  order: 90,
  load: () => import('#client/crm/imports/LinkedSources.tsx'),
} satisfies CustomerSection
