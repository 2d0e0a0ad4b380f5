import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'This automation waits for your approval': ['این اتوماسیون منتظر تأیید شماست', 'Bu otomasyon onayınızı bekliyor'],
  'This automation runs as {0} now, with their rights. Look whether it still does all that it should.': [
    'این اتوماسیون اکنون به نام {0} و با دسترسی‌های او اجرا می‌شود. ببینید آیا هنوز همهٔ کارش را انجام می‌دهد.',
    'Bu otomasyon artık {0} adına, onun yetkileriyle çalışıyor. Hâlâ yapması gereken her şeyi yapıp yapmadığına bakın.',
  ],
  'Your automation was approved': ['اتوماسیون شما تأیید شد', 'Otomasyonunuz onaylandı'],
  'Your automation was rejected': ['اتوماسیون شما رد شد', 'Otomasyonunuz reddedildi'],
})
