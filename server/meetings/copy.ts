import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'Enter your name to join.': ['برای پیوستن نامتان را بنویسید.', 'Katılmak için adınızı yazın.'],
  'Another meeting has this code already.': ['این کد از آنِ جلسه دیگری است.', 'Bu kod başka bir toplantıya ait.'],
  'The meeting begins as soon as its organizer is there.': [
    'جلسه با آمدن برگزارکننده آغاز می‌شود.',
    'Toplantı, düzenleyen kişi gelince başlar.',
  ],
  'Meeting invitation was not found. Please try again.': [
    'دعوت جلسه پیدا نشد. دوباره تلاش کنید.',
    'Toplantı daveti bulunamadı. Lütfen tekrar deneyin.',
  ],
  'This meeting is over.': ['این جلسه به پایان رسیده است.', 'Bu toplantı bitti.'],
  'This meeting was ended.': ['این جلسه پایان داده شده است.', 'Bu toplantı sonlandırıldı.'],
  'This meeting has no time to change.': [
    'این جلسه زمانی برای تغییر ندارد.',
    'Bu toplantının değiştirilecek bir zamanı yok.',
  ],
  'Only the organizer can change this meeting.': [
    'فقط برگزارکننده می‌تواند این جلسه را تغییر دهد.',
    'Bu toplantıyı yalnızca düzenleyen kişi değiştirebilir.',
  ],
  '{0} is in none of your workspaces. Send them the link instead.': [
    '{0} در هیچ‌یک از ورکاسپیس‌های شما نیست. به‌جای آن لینک را برایش بفرستید.',
    '{0} çalışma alanlarınızın hiçbirinde değil. Bunun yerine ona bağlantıyı gönderin.',
  ],
})
