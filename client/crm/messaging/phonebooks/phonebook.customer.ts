import type { CustomerSection } from '#client/crm/customers/shared/CustomerSection.ts'

export default {
  key: 'phonebook-sync',
  order: 70,
  load: () => import('#client/crm/messaging/phonebooks/CrmPhonebookSync.tsx'),
} satisfies CustomerSection
