import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'This automation waits for your approval': ['این اتوماسیون منتظر تأیید شماست', 'Bu otomasyon onayınızı bekliyor'],
  'Your automation was approved': ['اتوماسیون شما تأیید شد', 'Otomasyonunuz onaylandı'],
  'Your automation was rejected': ['اتوماسیون شما رد شد', 'Otomasyonunuz reddedildi'],
})
