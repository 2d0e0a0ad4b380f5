/*
 * Holds the Persian and Turkish wording for the list of requests to the assistant. The English
 * text is itself the key, and each entry gives Persian first and Turkish second.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

/**
 * Swapping the two entries of a pair would show the wrong language. The marks {0} and {1} stand in
 * the key and in both translations, so a changed sentence has to keep them everywhere.
 */
export const { useText } = defineCopy({
  'Orlek requests': ['درخواست‌های اورلک', 'Orlek istekleri'],
  'Ask Orlek': ['گفتگو با اورلک', 'Orlek’e sor'],
  All: ['همه', 'Tümü'],
  Pending: ['در انتظار', 'Bekliyor'],
  Completed: ['انجام شد', 'Tamamlandı'],
  Failed: ['ناموفق', 'Başarısız'],
  Cancelled: ['لغوشده', 'İptal edildi'],
  Expired: ['منقضی', 'Süresi doldu'],
  'Pending confirmation': ['در انتظار تأیید', 'Onay bekliyor'],
  Executing: ['در حال اجرا', 'Yürütülüyor'],
  'There are no requests in this view.': ['درخواستی در این بخش نیست.', 'Bu görünümde istek yok.'],
  'What are you doing, waiting to confirm, scheduled to do, completed, or cancelled for me?': [
    'چه کارهایی برای من در حال انجام، در انتظار تأیید، زمان‌بندی‌شده، انجام‌شده یا لغوشده داری؟',
    'Benim için ne yapıyorsun, neler onay bekliyor, zamanlandı, tamamlandı ya da iptal edildi?',
  ],
  'Explain the current status of this Orlek request and what is done or remains: {0} — {1}': [
    'وضعیت فعلی این درخواست اورلک را توضیح بده و بگو چه کاری انجام شده یا باقی مانده است: {0} — {1}',
    'Bu Orlek isteğinin güncel durumunu, nelerin yapıldığını ve kaldığını açıkla: {0} — {1}',
  ],
  'Show more': ['نمایش بیشتر', 'Daha fazla göster'],
})
