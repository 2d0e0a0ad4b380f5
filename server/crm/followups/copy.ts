import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'This connection runs as somebody else. Edit it to let it run as you.': [
    'این اتصال به نام فرد دیگری اجرا می‌شود. برای اجرا به نام خودتان آن را ویرایش کنید.',
    'Bu bağlantı başkası adına çalışıyor. Sizin adınıza çalışması için onu düzenleyin.',
  ],
  'This macro does not fit this ticket: its conditions are not met.': [
    'این ماکرو با این درخواست جور نیست: شرط‌های آن برقرار نیست.',
    'Bu makro bu talebe uymuyor: koşulları sağlanmıyor.',
  ],
  'Enter an address with https.': ['نشانی‌ای با https وارد کنید.', 'https ile başlayan bir adres girin.'],
  'Enter the address and the signing key.': ['نشانی و کلید امضا را وارد کنید.', 'Adresi ve imza anahtarını girin.'],
  'The signing key needs at least 16 characters.': [
    'کلید امضا دست‌کم ۱۶ نویسه می‌خواهد.',
    'İmza anahtarı en az 16 karakter olmalıdır.',
  ],
  'Confirm first that it runs as you and sends CRM data out of the CRM.': [
    'نخست تأیید کنید که به نام شما اجرا می‌شود و داده‌ها را به بیرون می‌فرستد.',
    'Önce sizin adınıza çalıştığını ve CRM verilerini dışarı gönderdiğini onaylayın.',
  ],
  'Events do not arrive': ['رویدادها نمی‌رسند', 'Olaylar ulaşmıyor'],
  'The connection “{0}” gets no answer. Events that nobody acknowledges in time are not sent again.': [
    'اتصال «{0}» پاسخی نمی‌گیرد. رویدادهایی که به‌موقع تأیید نشوند دوباره فرستاده نمی‌شوند.',
    '“{0}” bağlantısı yanıt alamıyor. Zamanında onaylanmayan olaylar yeniden gönderilmez.',
  ],
  'This address can’t be reached from the internet.': [
    'این نشانی از اینترنت در دسترس نیست.',
    'Bu adrese internetten ulaşılamıyor.',
  ],
  'Connection disabled': ['اتصال غیرفعال شد', 'Bağlantı devre dışı bırakıldı'],
  'The connection “{0}” sends nothing any more: the person as whom it runs has left or may no longer export.': [
    'اتصال «{0}» دیگر چیزی نمی‌فرستد: فردی که به نام او اجرا می‌شود رفته است یا دیگر اجازهٔ خروجی گرفتن ندارد.',
    '“{0}” bağlantısı artık bir şey göndermiyor: adına çalıştığı kişi ayrıldı ya da artık dışa aktaramıyor.',
  ],
})
