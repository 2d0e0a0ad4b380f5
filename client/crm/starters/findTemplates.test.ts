import { expect, test } from 'vitest'
import { findTemplates } from '#client/crm/starters/findTemplates.ts'
import type { CrmTemplate } from '#client/crm/starters/shared/CrmTemplate.ts'

const templates: CrmTemplate[] = [
  { id: 'D1', name: ['Quotation', 'پیش‌فاکتور', 'Teklif'], owner: 'QUOTATIONS', state: 'READY' },
  { id: 'N1', name: ['Form', 'فرم', 'Form'], owner: 'APPLICATION', state: 'OWNER' },
  { id: 'N2', name: ['Tasks', 'تسک‌ها', 'İşler'], owner: 'APPLICATION', state: 'OWNER' },
]

test.each([
  ['  quoTATION ', 'ALL', ['D1']],
  ['n2', 'ALL', ['N2']],
  ['پیش', 'ALL', ['D1']],
  ['application', 'ALL', ['N1', 'N2']], // who has it
  ['işler', 'ALL', ['N2']],
  ['', 'N', ['N1', 'N2']],
  ['quotation', 'N', []],
] as const)('a search for “%s” in the family %s finds %j', (text, family, found) => {
  expect(findTemplates(templates, { text, family }, ({ owner }) => owner).map(({ id }) => id)).toEqual(found)
})
