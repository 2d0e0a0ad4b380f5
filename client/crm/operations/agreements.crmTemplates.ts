import type { CrmTemplate } from '#client/crm/starters/shared/CrmTemplate.ts'

export default [
  {
    id: 'C2',
    name: ['Service agreement', 'قرارداد خدمات', 'Hizmet anlaşması'],
    owner: 'APPLICATION',
    state: 'READY',
    needs: [
      'It needs a customer, and the targets that hold for them.',
      'یک مشتری و هدف‌هایی که برای او برقرار است می‌خواهد.',
      'Bir müşteri ve onun için geçerli hedefler ister.',
    ],
    section: 'service-accounts',
  },
] satisfies CrmTemplate[]
