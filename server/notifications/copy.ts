import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Notifications reach you here.': ['اعلان‌ها اینجا به شما می‌رسند.', 'Bildirimler size buradan ulaşıyor.'],
  'This device takes no notifications yet.': ['این دستگاه هنوز اعلانی نمی‌گیرد.', 'Bu cihaz henüz bildirim almıyor.'],
  'This server can not send notifications in this way yet.': [
    'این سرور هنوز نمی‌تواند از این راه اعلان بفرستد.',
    'Bu sunucu henüz bu yolla bildirim gönderemiyor.',
  ],
})
