/*
 * Holds the Persian and Turkish texts of the calendar under their English wording.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

/**
 * The long key about Space and Escape is written a second time as a constant in CalendarTask. If
 * only one of them changes, the hint no longer finds its translations.
 */
export const { useText } = defineCopy({
  'Previous month': ['ماه قبل', 'Önceki ay'],
  'Next month': ['ماه بعد', 'Sonraki ay'],
  'Untitled task': ['تسک بدون عنوان', 'Adsız görev'],
  'Nothing is due on this day.': ['در این روز سررسیدی نیست.', 'Bu güne bitiş tarihi düşen görev yok.'],
  'Nothing is due here. Tasks without a date do not show.': [
    'اینجا سررسیدی نیست. تسک‌های بی‌تاریخ دیده نمی‌شوند.',
    'Burada bitiş tarihi yok. Tarihsiz görevler görünmez.',
  ],
  'Press Space to pick up, use the arrow keys to move, and Space to drop. Press Escape to cancel.': [
    'برای برداشتن Space را بزنید، با کلیدهای جهت جابه‌جا کنید و با Space رها کنید. Escape لغو می‌کند.',
    'Almak için Boşluk tuşuna basın, ok tuşlarıyla taşıyın ve Boşluk ile bırakın. İptal için Escape tuşuna basın.',
  ],
})
