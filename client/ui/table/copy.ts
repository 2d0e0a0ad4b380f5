/*
 * The English text is itself the key, followed by Persian and then Turkish. A caller must use the
 * key to the letter, and `{0}` has to stay in each translation, as the value goes there.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Sort: ['ترتیب', 'Sıra'],
  'Sort by {0}': ['مرتب‌سازی بر اساس {0}', 'Sırala: {0}'],
  Ascending: ['صعودی', 'Artan'],
  Descending: ['نزولی', 'Azalan'],
  'No room here for {0}': ['اینجا برای {0} جا نیست', 'Burada şunlar için yer yok: {0}'],
  'Press Space to pick up, use the arrow keys to move, and Space to drop. Press Escape to cancel.': [
    'برای برداشتن Space را بزنید، با کلیدهای جهت جابه‌جا کنید و با Space رها کنید. Escape لغو می‌کند.',
    'Almak için Boşluk tuşuna basın, ok tuşlarıyla taşıyın ve Boşluk ile bırakın. İptal için Escape tuşuna basın.',
  ],
})
