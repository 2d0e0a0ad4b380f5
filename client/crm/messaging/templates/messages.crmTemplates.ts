import type { CrmTemplate } from '#client/crm/starters/shared/CrmTemplate.ts'

export default [
  {
    id: 'M2',
    name: ['Message to a customer', 'پیام به مشتری', 'Müşteriye mesaj'],
    owner: 'MESSAGING',
    state: 'READY',
    needs: ['It needs a name and its text.', 'یک نام و متن می‌خواهد.', 'Bir ad ve metin ister.'],
    section: 'templates',
  },
  {
    id: 'M3',
    name: ['Email to a customer', 'ایمیل به مشتری', 'Müşteriye e-posta'],
    owner: 'MESSAGING',
    state: 'READY',
    needs: ['It needs a subject and its text.', 'یک موضوع و متن می‌خواهد.', 'Bir konu ve metin ister.'],
    section: 'email-templates',
  },
] satisfies CrmTemplate[]
