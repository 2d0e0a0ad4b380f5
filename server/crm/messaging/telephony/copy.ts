import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Missed call': ['تماس بی‌پاسخ', 'Cevapsız arama'],
  'The signing key needs at least 32 characters.': [
    'کلید امضا دست‌کم ۳۲ نویسه می‌خواهد.',
    'İmza anahtarı en az 32 karakter olmalıdır.',
  ],
  'Say where it stands that calls may be recorded.': [
    'بگویید اجازهٔ ضبط تماس‌ها کجا ثبت شده است.',
    'Aramaları kaydetme izninin nerede yazdığını girin.',
  ],
  'Each colleague and each extension can stand there once.': [
    'هر همکار و هر داخلی فقط یک بار می‌تواند آنجا باشد.',
    'Her iş arkadaşı ve her dahili numara yalnızca bir kez seçilebilir.',
  ],
  'Another bridge reports for this connection.': [
    'برنامهٔ رابط دیگری برای این اتصال کار می‌کند.',
    'Bu bağlantıyı başka bir köprü kullanıyor.',
  ],
  'This is no recording.': ['این ضبط تماس نیست.', 'Bu bir arama kaydı değil.'],
  'This connection is disabled.': ['این اتصال غیرفعال است.', 'Bu bağlantı kapalı.'],
  'This has been said already.': ['این پیش‌تر گزارش شده است.', 'Bu bildirim zaten geldi.'],
  'This recording cannot be heard any more.': ['این صدای ضبط‌شده دیگر در دسترس نیست.', 'Bu ses kaydı artık dinlenemez.'],
  'Recordings are not taken from here.': [
    'از این مرکز تلفن صدای ضبط‌شده دریافت نمی‌شود.',
    'Bu santralden ses kaydı alınmıyor.',
  ],
  'This number does not belong to the customer of the record. Please say why it is right.': [
    'این شماره از آنِ مشتری این پرونده نیست. لطفاً بگویید چرا درست است.',
    'Bu numara, kaydın müşterisinde yok. Neden doğru olduğunu yazın.',
  ],
  'You have no extension there any more.': ['دیگر آنجا تلفن داخلی ندارید.', 'Bu santralde artık dahili numaranız yok.'],
  'This customer does not want to be called.': [
    'این مشتری نمی‌خواهد با او تماس بگیرند.',
    'Bu müşteri aranmak istemiyor.',
  ],
  'Somebody is calling for this record right now.': [
    'همین حالا کسی برای این پرونده در حال تماس است.',
    'Bu kayıt için şu anda başka biri arıyor.',
  ],
  'The telephone rings already.': ['تلفن همین حالا زنگ می‌خورد.', 'Telefon zaten çalıyor.'],
  'This call has its note already, or is not over yet.': [
    'برای این تماس یادداشت نوشته شده است، یا تماس هنوز تمام نشده است.',
    'Bu aramanın notu zaten var ya da arama henüz bitmedi.',
  ],
})
