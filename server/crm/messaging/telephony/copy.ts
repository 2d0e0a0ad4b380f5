import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'The signing key needs at least 32 characters.': [
    'کلید امضا دست‌کم ۳۲ نویسه می‌خواهد.',
    'İmza anahtarı en az 32 karakter olmalıdır.',
  ],
  'Say where it stands that calls may be recorded.': [
    'بگویید اجازهٔ ضبط تماس‌ها کجا ثبت شده است.',
    'Aramaların kaydedilebileceğinin nerede yazdığını belirtin.',
  ],
  'Each colleague and each extension can stand there once.': [
    'هر همکار و هر داخلی فقط یک بار می‌تواند آنجا باشد.',
    'Her iş arkadaşı ve her dahili numara bir kez yer alabilir.',
  ],
  'Another bridge reports for this connection.': [
    'پل دیگری برای این اتصال گزارش می‌دهد.',
    'Bu bağlantı için başka bir köprü bildirim yapıyor.',
  ],
  'This is no recording.': ['این ضبط تماس نیست.', 'Bu bir arama kaydı değil.'],
  'This connection is disabled.': ['این اتصال غیرفعال است.', 'Bu bağlantı devre dışı.'],
  'This has been said already.': ['این پیش‌تر گفته شده است.', 'Bu zaten söylendi.'],
  'This recording cannot be heard any more.': ['این ضبط دیگر شنیدنی نیست.', 'Bu kayıt artık dinlenemez.'],
  'Recordings are not taken from here.': ['ضبط‌ها از اینجا پذیرفته نمی‌شوند.', 'Buradan kayıt alınmıyor.'],
  'This number does not belong to the customer of the record. Please say why it is right.': [
    'این شماره از آنِ مشتری این پرونده نیست. لطفاً بگویید چرا درست است.',
    'Bu numara kaydın müşterisine ait değil. Lütfen neden doğru olduğunu belirtin.',
  ],
  'You have no extension there any more.': ['دیگر در آنجا داخلی ندارید.', 'Orada artık dahili numaranız yok.'],
  'This customer does not want to be called.': [
    'این مشتری نمی‌خواهد با او تماس بگیرند.',
    'Bu müşteri aranmak istemiyor.',
  ],
  'Somebody is calling for this record right now.': [
    'همین حالا کسی برای این پرونده در حال تماس است.',
    'Şu anda birisi bu kayıt için arama yapıyor.',
  ],
  'The telephone rings already.': ['تلفن همین حالا زنگ می‌خورد.', 'Telefon zaten çalıyor.'],
  'This call has its note already, or is not over yet.': [
    'این تماس یادداشت خود را دارد، یا هنوز پایان نیافته است.',
    'Bu aramanın notu zaten var ya da arama henüz bitmedi.',
  ],
})
