/*
 * Pairs English sentences about attending meetings with their Persian and Turkish wording, and
 * exports the result as `textIn`. The English sentence itself is the key.
 */
import { defineCopy } from '#server/core/text/defineCopy.ts'

/**
 * Each list gives the Persian first and the Turkish second, so a new entry has to keep that order.
 * `{0}` and `{1}` must appear in the translations as they do in the key, though their place in the
 * sentence may differ. A key has to match its source letter for letter: `LOST` in attendance.ts
 * holds 'The connection to the meeting was lost.' and stores it as a job's `lastError`, so
 * rewording just one of the two would leave that sentence without its entry.
 */
export const textIn = defineCopy({
  'Attend “{0}” for you ({1}), and report what was said': [
    'شرکت در «{0}» به جای شما ({1}) و گزارش آنچه گفته شد',
    'Sizin için “{0}” toplantısına katılmak ({1}) ve konuşulanları bildirmek',
  ],
  'Attend “{0}” for you as soon as somebody is there, and report what was said': [
    'شرکت در «{0}» به جای شما همین که کسی آنجا باشد و گزارش آنچه گفته شد',
    'Biri gelir gelmez sizin için “{0}” toplantısına katılmak ve konuşulanları bildirmek',
  ],
  'Not attend “{0}” for you': ['شرکت نکردن در «{0}» به جای شما', 'Sizin için “{0}” toplantısına katılmamak'],
  'Orlek could not attend “{0}” for you': [
    'Orlek نتوانست به جای شما در «{0}» شرکت کند',
    'Orlek sizin için “{0}” toplantısına katılamadı',
  ],
  'Orlek has no report of “{0}” for you': [
    'Orlek گزارشی از «{0}» برای شما ندارد',
    'Orlek’in “{0}” toplantısından size bir raporu yok',
  ],
  'This meeting is over.': ['این جلسه به پایان رسیده است.', 'Bu toplantı bitti.'],
  'Nobody was in the meeting.': ['کسی در جلسه نبود.', 'Toplantıda kimse yoktu.'],
  'The connection to the meeting was lost.': ['ارتباط با جلسه قطع شد.', 'Toplantıyla bağlantı koptu.'],
  // As the browser says it that speaks there.
  'Orlek could not reach the voice service after retrying. Please try again.': [
    'اورلک به سرویس صدا دسترسی پیدا نکرد. لطفاً دوباره امتحان کنید.',
    'Orlek ses hizmetine ulaşamadı. Lütfen yeniden deneyin.',
  ],
  'Orlek could not start voice mode. Please try again.': [
    'اورلک نتوانست حالت صوتی را آغاز کند. لطفاً دوباره امتحان کنید.',
    'Orlek ses modunu başlatamadı. Lütfen yeniden deneyin.',
  ],
  'The Orlek connection ended. Start listening again to reconnect.': [
    'ارتباط با اورلک پایان یافت. برای اتصال دوباره، شنیدن را از نو آغاز کنید.',
    'Orlek bağlantısı sona erdi. Yeniden bağlanmak için dinlemeyi baştan başlatın.',
  ],
  'The assistant is not going to this meeting.': ['دستیار به این جلسه نمی‌رود.', 'Asistan bu toplantıya gitmiyor.'],
})
