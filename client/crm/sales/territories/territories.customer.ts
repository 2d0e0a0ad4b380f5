import type { CustomerSection } from '#client/crm/customers/shared/CustomerSection.ts'

export default {
  key: 'territories',
  order: 5,
  load: () => import('#client/crm/sales/territories/CustomerTerritoriesSection.tsx'),
} satisfies CustomerSection
