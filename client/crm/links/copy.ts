/*
 * Holds the wording of the views for connected work. The English text is itself the key, followed
 * by its Persian and Turkish forms in that order. Components read it through the hook, other code
 * through textIn.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

/**
 * A key has to match its call letter for letter, with curly quotes and ellipsis, so a change of
 * the English wording has to be made in both places. {0} stands for the first value after the key:
 * with the title “Plan” the toast says “Plan” was not changed. Each translation has to keep that
 * placeholder.
 */
export const { useText, textIn } = defineCopy({
  'Connected work': ['کارهای مرتبط', 'Bağlı işler'],
  'Connect existing work': ['اتصال کار موجود', 'Mevcut işi bağla'],
  'Internal collaboration and files': ['همکاری داخلی و فایل‌ها', 'İç iş birliği ve dosyalar'],
  'Connect a conversation or file': ['اتصال گفتگو یا فایل', 'Konuşma veya dosya bağla'],
  'The original record stays in its application and keeps that application’s permissions.': [
    'مورد اصلی در برنامهٔ خودش می‌ماند و مجوزهای همان برنامه را نگه می‌دارد.',
    'Asıl kayıt kendi uygulamasında kalır ve o uygulamanın izinlerini korur.',
  ],
  'Connect record': ['اتصال', 'Kaydı bağla'],
  Application: ['برنامه', 'Uygulama'],
  'Find by name or title': ['یافتن با نام یا عنوان', 'Ada veya başlığa göre bul'],
  'Searching items…': ['در حال جستجوی موارد…', 'Öğeler aranıyor…'],
  'No permitted items found.': ['مورد قابل مشاهده‌ای پیدا نشد.', 'Görebileceğiniz öğe bulunamadı.'],
  'Checking connections…': ['در حال بررسی ارتباط‌ها…', 'Bağlantılar denetleniyor…'],
  'Remove connection': ['برداشتن ارتباط', 'Bağlantıyı kaldır'],
  '“{0}” is no longer connected': ['«{0}» دیگر متصل نیست', '“{0}” artık bağlı değil'],
  '“{0}” was not changed': ['«{0}» تغییر نکرد', '“{0}” değiştirilmedi'],
  'Customer records': ['پرونده‌های مشتری', 'Müşteri kayıtları'],
  'Connections could not load. Try again.': [
    'ارتباط‌ها بارگیری نشد. دوباره تلاش کنید.',
    'Bağlantılar yüklenemedi. Yeniden deneyin.',
  ],
  Archived: ['بایگانی‌شده', 'Arşivlenmiş', 'adjective'],
  'Load more': ['بیشتر', 'Daha fazla'],
  Document: ['سند', 'Belge'],
  Form: ['فرم', 'Form'],
  Clip: ['کلیپ', 'Klip'],
  Conversation: ['گفتگو', 'Konuşma'],
  'Remote session': ['نشست ریموت', 'Uzaktan oturum'],
})
