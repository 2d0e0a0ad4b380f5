import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Dashboards: ['داشبوردها', 'Panolar'],
  Mine: ['داشبورد من', 'Benimki', 'dashboard'],
  Pin: ['سنجاق کردن', 'Sabitle'],
  'Pin {0}': ['سنجاق کردن {0}', '{0} öğesini sabitle', 'a figure'],
  Work: ['کار', 'İş', 'dashboard'],
})
