import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Your private list “{0}” was deleted': ['لیست خصوصی شما «{0}» حذف شد', '“{0}” adlı özel listeniz silindi'],
  'Your private item “{0}” was deleted': ['مورد خصوصی شما «{0}» حذف شد', 'Özel öğeniz “{0}” silindi'],
  'Private items of yours were deleted: {0}': ['موارد خصوصی شما حذف شد: {0}', 'Özel öğeleriniz silindi: {0}'],
  '“{0}” is back, with all that was in it.': [
    '«{0}» با هر چه در آن بود برگشته است.',
    '“{0}” içindeki her şeyle birlikte geri geldi.',
  ],
  '{0} has deleted “{1}” with all that was in it. Until {2}, {0} can bring it back from Deleted items, and so can the admins.':
    [
      '{0} «{1}» را با هر چه در آن بود حذف کرده است. تا {2}، {0} و مدیران می‌توانند آن را از «موارد حذف‌شده» برگردانند.',
      '{0}, “{1}” öğesini içindeki her şeyle birlikte sildi. {2} tarihine kadar {0} ve yöneticiler onu Silinen öğeler’den geri getirebilir.',
    ],
})
