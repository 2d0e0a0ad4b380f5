import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'Only people who use the CRM can be chosen, not {0}.': [
    'فقط کسانی را می‌توان انتخاب کرد که از مدیریت مشتریان استفاده می‌کنند، نه {0}.',
    'Yalnızca CRM kullanan kişiler seçilebilir, {0} seçilemez.',
  ],
})
