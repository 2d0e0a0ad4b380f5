import { defineCopy } from '#client/core/text/defineCopy.ts'

/** What the bell says on every page. The rest comes with what it opens. */
export const { useText } = defineCopy({
  'Focus mode': ['حالت تمرکز', 'Odak modu'],
  Notifications: ['اعلان‌ها', 'Bildirimler'],
  'Notifications, {0} unread': ['اعلان‌ها، {0} خوانده‌نشده', 'Bildirimler, {0} okunmamış'],
})
