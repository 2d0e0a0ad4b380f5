import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'This file is not there any more, or its task does not belong to this ticket.': [
    'این فایل دیگر نیست، یا تسک آن به این درخواست تعلق ندارد.',
    'Bu dosya silinmiş ya da başka bir talebe ait.',
  ],
  'The customer does not follow this ticket any more.': [
    'مشتری دیگر این درخواست را دنبال نمی‌کند.',
    'Bu talep artık müşteriyle paylaşılmıyor.',
  ],
})
