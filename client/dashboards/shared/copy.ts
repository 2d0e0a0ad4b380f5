import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Dashboards: ['داشبوردها', 'Panolar'],
  Mine: ['داشبورد من', 'Benimki', 'dashboard'],
  Work: ['کار', 'İş', 'dashboard'],
})
