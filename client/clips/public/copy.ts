import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Loading clip': ['بارگذاری کلیپ', 'Klip yükleniyor'],
  'Ririda Clips': ['کلیپ‌های ریریدا', 'Ririda Klipler'],
  'Shared folder': ['پوشهٔ اشتراکی', 'Paylaşılan klasör'],
  'Shared clips': ['کلیپ‌های اشتراکی', 'Paylaşılan klipler'],
  'Clip link unavailable': ['پیوند کلیپ در دسترس نیست', 'Klip bağlantısı kullanılamıyor'],
  'This shared clip is empty.': ['این کلیپ اشتراکی خالی است.', 'Bu paylaşılan klip boş.'],
  'This browser can not play the clip. Save it to watch it.': [
    'این مرورگر کلیپ را پخش نمی‌کند. برای دیدن، آن را ذخیره کنید.',
    'Bu tarayıcı klibi oynatamıyor. İzlemek için kaydedin.',
  ],
  'Only people with this private link can open this shared clip.': [
    'فقط کسانی که این پیوند خصوصی را دارند می‌توانند این کلیپ را باز کنند.',
    'Bu paylaşılan klibi yalnızca bu özel bağlantıya sahip kişiler açabilir.',
  ],
  'The link could not be copied': ['پیوند کپی نشد', 'Bağlantı kopyalanamadı'],
  'Ririda video': ['ویدیوی ریریدا', 'Ririda videosu'],
  'Video unavailable': ['ویدیو در دسترس نیست', 'Video kullanılamıyor'],
  'This video link is not valid.': ['پیوند این ویدیو معتبر نیست.', 'Bu video bağlantısı geçerli değil.'],
  'Loading Ririda video…': ['ویدیوی ریریدا بارگذاری می‌شود…', 'Ririda videosu yükleniyor…'],
  'This video link is not available.': ['این پیوند ویدیو در دسترس نیست.', 'Bu video bağlantısı mevcut değil.'],
  'Open video link': ['باز کردن پیوند ویدیو', 'Video bağlantısını aç'],
  'Shared video folder': ['پوشهٔ ویدیوی اشتراکی', 'Paylaşılan video klasörü'],
  '+{0} more video': ['+{0} ویدیوی دیگر', '+{0} tane daha video'],
  '+{0} more videos': ['+{0} ویدیوی دیگر', '+{0} tane daha video'],
})
