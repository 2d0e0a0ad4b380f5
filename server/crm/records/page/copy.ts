import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Nobody looks after what {0} had to do for customers': [
    'کسی به کارهای {0} برای مشتریان رسیدگی نمی‌کند',
    '{0} adlı kişinin müşterileriyle şu an kimse ilgilenmiyor',
  ],
  'Hand it on to a colleague. {0}': ['آن‌ها را به همکاری بسپارید. {0}', 'Bunları bir iş arkadaşına devredin. {0}'],
})
