import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  CRM: ['مدیریت مشتریان', 'CRM'],
  'Loading workspace…': ['در حال بارگذاری شرکت…', 'Çalışma alanı yükleniyor…'],
})
