import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Your daily briefing': ['گزارش روزانهٔ شما', 'Günlük brifinginiz'],
  'Daily briefing for {0}': ['گزارش روزانه برای {0}', '{0} için günlük brifing'],
  'Your meetings, tasks, mentions and unread conversations in {0}.': [
    'جلسه‌ها، تسک‌ها، اشاره‌ها و گفتگوهای خوانده‌نشدهٔ شما در {0}.',
    '{0} içindeki toplantılarınız, görevleriniz, bahsetmeler ve okunmamış sohbetleriniz.',
  ],
  'Only what lies in the spaces and channels that you have chosen for Orlek in {0}.': [
    'فقط آنچه در فضاها و کانال‌هایی است که در {0} برای اورلک انتخاب کرده‌اید.',
    'Yalnızca {0} içinde Orlek için seçtiğiniz alan ve kanallardakiler.',
  ],
  'Meetings today': ['جلسه‌های امروز', 'Bugünkü toplantılar'],
  'Overdue tasks': ['تسک‌های عقب‌افتاده', 'Gecikmiş görevler'],
  'Due today': ['مهلت امروز', 'Bugün teslim'],
  'Due soon': ['سررسید نزدیک', 'Yakında bitecekler'],
  'Mentions of you': ['اشاره به شما', 'Sizden bahsedenler'],
  'Unread conversations': ['گفتگوهای خوانده‌نشده', 'Okunmamış sohbetler'],
  'Due {0}': ['سررسید {0}', 'Bitiş {0}'],
  'Unread messages: {0}': ['پیام‌های خوانده‌نشده: {0}', 'Okunmamış mesaj: {0}'],
  'Mentions: {0}': ['اشاره‌ها: {0}', 'Bahsetme: {0}'],
  '{0}: {1}': ['{0}: {1}', '{0}: {1}'],
  'Nothing is waiting for you today.': ['امروز چیزی منتظر شما نیست.', 'Bugün sizi bekleyen bir şey yok.'],
  'and {0} more': ['و {0} مورد دیگر', 've {0} tane daha'],
  'The briefing could not be prepared. Orlek tries again soon.': [
    'گزارش آماده نشد. اورلک به‌زودی دوباره تلاش می‌کند.',
    'Brifing hazırlanamadı. Orlek yakında yeniden deneyecek.',
  ],
  'Proposed agenda': ['دستور جلسهٔ پیشنهادی', 'Önerilen gündem'],
  'Private briefing': ['خلاصهٔ خصوصی', 'Özel brifing'],
  'With you in the meeting': ['همراه شما در جلسه', 'Toplantıda sizinle'],
  'Agreed the last time': ['توافق‌های جلسهٔ قبل', 'Geçen sefer kararlaştırılanlar'],
  'Open tasks between you': ['تسک‌های باز میان شما', 'Aranızdaki açık görevler'],
  'Confirm that the assistant may say this in the meeting.': [
    'تأیید کنید که دستیار می‌تواند این را در جلسه بگوید.',
    'Asistanın bunu toplantıda söyleyebileceğini onaylayın.',
  ],
})
