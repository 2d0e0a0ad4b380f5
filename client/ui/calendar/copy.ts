/*
 * Holds the wording of the calendar's texts under their English keys, in Persian first and Turkish
 * second.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

/**
 * Callers look a text up by its exact key, as the grid does with 'All-day', so both change
 * together.
 */
export const { useText } = defineCopy({
  '+{0} more': ['+{0} مورد دیگر', '+{0} tane daha'],
  'Show less': ['نمایش کمتر', 'Daha az göster'],
  'All-day': ['کل روز', 'Tüm gün'],
  'Press Space to pick up, use the arrow keys to move, and Space to drop. Press Escape to cancel.': [
    'برای برداشتن Space را بزنید، با کلیدهای جهت جابه‌جا کنید و با Space رها کنید. Escape لغو می‌کند.',
    'Almak için Boşluk tuşuna basın, ok tuşlarıyla taşıyın ve Boşluk ile bırakın. İptal için Escape tuşuna basın.',
  ],
  Google: ['گوگل', 'Google'],
  Apple: ['اپل', 'Apple'],
  Outlook: ['اوت‌لوک', 'Outlook'],
  'Copy to': ['کپی در', 'Şuraya kopyala'],
})
