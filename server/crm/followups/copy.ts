import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'This connection runs as somebody else. Edit it to let it run as you.': [
    'این اتصال به نام فرد دیگری کار می‌کند. اگر می‌خواهید به نام شما باشد، آن را ویرایش کنید.',
    'Bu bağlantı başkası adına çalışıyor. Sizin adınıza çalışması için onu düzenleyin.',
  ],
  'This macro does not fit this ticket: its conditions are not met.': [
    'شرط‌های این ماکرو با این درخواست نمی‌خواند.',
    'Bu hazır işlem bu talebe uymuyor: koşulları sağlanmıyor.',
  ],
  'Enter an address with https.': ['نشانی‌ای با https وارد کنید.', 'https ile başlayan bir adres girin.'],
  'Enter the address and the signing key.': ['نشانی و کلید امضا را وارد کنید.', 'Adresi ve imza anahtarını girin.'],
  'The signing key needs at least 16 characters.': [
    'کلید امضا دست‌کم ۱۶ نویسه می‌خواهد.',
    'İmza anahtarı en az 16 karakter olmalıdır.',
  ],
  'Confirm first that it runs as you and sends CRM data out of the CRM.': [
    'نخست تأیید کنید که به نام شما کار می‌کند و اطلاعات مشتریان را به بیرون می‌فرستد.',
    'Önce sizin adınıza çalışacağını ve CRM bilgilerini dışarı göndereceğini onaylayın.',
  ],
  'Events do not arrive': ['رویدادها نمی‌رسند', 'Bildirimler ulaşmıyor'],
  'The connection “{0}” gets no answer. Events that nobody acknowledges in time are not sent again.': [
    'اتصال «{0}» پاسخی نمی‌گیرد. رویدادهایی که به‌موقع پاسخ نگیرند دوباره فرستاده نمی‌شوند.',
    '“{0}” yanıt vermiyor. Zamanında ulaşmayan bildirimler yeniden gönderilmez.',
  ],
  'This address can’t be reached from the internet.': [
    'این نشانی از اینترنت در دسترس نیست.',
    'Bu adrese internetten ulaşılamıyor.',
  ],
  'Connection disabled': ['اتصال غیرفعال شد', 'Bağlantı kapatıldı'],
  'The connection “{0}” sends nothing any more: the person as whom it runs has left or may no longer export.': [
    'اتصال «{0}» دیگر چیزی نمی‌فرستد: کسی که به نام او کار می‌کند رفته است یا دیگر اجازهٔ خروجی گرفتن ندارد.',
    '“{0}” artık bir şey göndermiyor: sahibi ayrıldı ya da dışa aktarma izni kalmadı.',
  ],
})
