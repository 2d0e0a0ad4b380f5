/** What can go wrong with a mailbox while nobody waits for it, with what people read of it: English, Persian and Turkish. */
export const EMAIL_ERRORS = {
  EMAIL_REFUSED: [
    'The mail server does not take this name and password.',
    'سرور ایمیل این نام کاربری و رمز عبور را نمی‌پذیرد.',
    'E-posta sunucusu bu adı ve şifreyi kabul etmiyor.',
  ],
  EMAIL_UNAVAILABLE: [
    'The mail server does not answer. Please try again later.',
    'سرور ایمیل پاسخ نمی‌دهد. لطفاً بعداً دوباره امتحان کنید.',
    'E-posta sunucusu yanıt vermiyor. Lütfen daha sonra yeniden deneyin.',
  ],
  EMAIL_SENDING_REFUSED: [
    'Receiving works, but the server for sending does not take this name and password.',
    'دریافت کار می‌کند، ولی سرور ارسال این نام کاربری و رمز عبور را نمی‌پذیرد.',
    'E-posta alınıyor, ama gönderme sunucusu bu adı ve şifreyi kabul etmiyor.',
  ],
  EMAIL_SENDING_UNAVAILABLE: [
    'Receiving works, but the server for sending does not answer.',
    'دریافت کار می‌کند، ولی سرور ارسال پاسخ نمی‌دهد.',
    'E-posta alınıyor, ama gönderme sunucusu yanıt vermiyor.',
  ],
  EMAIL_DAILY_LIMIT: [
    'This mailbox has written to 500 people today. The rest goes out tomorrow.',
    'این صندوق امروز به ۵۰۰ نفر نوشته است. بقیه فردا فرستاده می‌شود.',
    'Bu posta kutusu bugün 500 kişiye yazdı. Kalanlar yarın gönderilir.',
  ],
  EMAIL_INSECURE: [
    'The mail server offers no encrypted connection, so it got no password.',
    'سرور ایمیل اتصال رمزگذاری‌شده ندارد، پس رمز عبوری به آن داده نشد.',
    'E-posta sunucusu şifreli bağlantı sunmuyor; bu yüzden şifre gönderilmedi.',
  ],
  EMAIL_NOT_PUBLIC: [
    'There is no mail server at this address that can be reached from outside.',
    'در این نشانی سرور ایمیلی نیست که از بیرون در دسترس باشد.',
    'Bu adreste dışarıdan erişilebilen bir e-posta sunucusu yok.',
  ],
  EMAIL_DISCONNECTED: [
    'This mailbox is disconnected.',
    'این صندوق ایمیل قطع شده است.',
    'Bu posta kutusunun bağlantısı kesilmiş.',
  ],
  EMAIL_PAUSED: ['Receiving is paused for now.', 'دریافت ایمیل فعلاً متوقف است.', 'E-posta alma şimdilik duraklatıldı.'],
  EMAIL_NOT_READY: [
    'Check the connection and choose folders before mail is received.',
    'پیش از دریافت ایمیل، اتصال را بررسی و پوشه‌ها را انتخاب کنید.',
    'Önce bağlantıyı kontrol edin ve alınacak klasörleri seçin.',
  ],
  EMAIL_TOO_LARGE: [
    'This mail is too large to be received.',
    'این ایمیل برای دریافت بیش از اندازه بزرگ است.',
    'Bu e-posta alınamayacak kadar büyük.',
  ],
  EMAIL_UNREADABLE: [
    'This mail is broken. Its original can be saved.',
    'این ایمیل خراب است. اصل آن را می‌توان ذخیره کرد.',
    'Bu e-posta bozuk. Dosya olarak indirebilirsiniz.',
  ],
  EMAIL_FOLDER_GONE: [
    'This folder is not on the mail server any more.',
    'این پوشه دیگر در سرور ایمیل نیست.',
    'Bu klasör artık e-posta sunucusunda yok.',
  ],
  EMAIL_FOLDER_LIST_CHANGED: [
    'The folders have changed in the meantime. Please look at them again.',
    'پوشه‌ها در این فاصله تغییر کرده‌اند. لطفاً دوباره نگاه کنید.',
    'Klasörler bu arada değişti. Lütfen yeniden bakın.',
  ],
  EMAIL_MESSAGE_MOVED: [
    'This mail is not where it was. Please look at it again.',
    'این ایمیل دیگر سر جای خود نیست. لطفاً دوباره نگاه کنید.',
    'Bu e-posta artık bulunduğu yerde değil. Lütfen yeniden bakın.',
  ],
  EMAIL_ACTION_REFUSED: [
    'The mail server did not do this.',
    'سرور ایمیل این کار را انجام نداد.',
    'E-posta sunucusu bunu yapmadı.',
  ],
  EMAIL_ACTION_UNKNOWN: [
    'Nobody can tell yet whether the mail server has done this. Please look before you do it again.',
    'هنوز معلوم نیست که سرور ایمیل این کار را انجام داده است یا نه. پیش از تکرار، آن را بررسی کنید.',
    'E-posta sunucusunun bunu yapıp yapmadığı henüz belli değil. Yeniden yapmadan önce lütfen bakın.',
  ],
  EMAIL_REVIEW_CHANGED: [
    'Somebody has changed these settings in the meantime. Please look at them again.',
    'کسی این تنظیمات را در این فاصله تغییر داده است. لطفاً دوباره نگاه کنید.',
    'Biri bu arada bu ayarları değiştirdi. Lütfen yeniden bakın.',
  ],
  EMAIL_ATTACHMENT_CHANGED: [
    'An attachment has changed in the meantime. Please choose it again.',
    'یک پیوست در این فاصله تغییر کرده است. لطفاً دوباره انتخابش کنید.',
    'Bir ek bu arada değişti. Lütfen yeniden seçin.',
  ],
  EMAIL_ALIAS_ENDED: [
    'The approval to write from this address has ended. Choose another one, or approve it again.',
    'مجوز نوشتن از این نشانی پایان یافته است. نشانی دیگری انتخاب یا دوباره تأییدش کنید.',
    'Bu adresten yazma süresi doldu. Başka bir adres seçin veya yeniden onaylayın.',
  ],
  EMAIL_WRITER_LEFT: [
    'Whoever has written this may not write from this mailbox any more.',
    'نویسندهٔ این ایمیل دیگر اجازهٔ نوشتن از این صندوق را ندارد.',
    'Bunu yazan kişi artık bu posta kutusundan yazamaz.',
  ],
  EMAIL_OUTDATED: [
    'It could not leave at its time, and may not fit any more.',
    'در زمان خود ارسال نشد و شاید دیگر مناسب نباشد.',
    'Zamanında gönderilemedi ve artık güncel olmayabilir.',
  ],
  EMAIL_NO_CORRESPONDENCE: [
    'This mailbox is not there for writing to people.',
    'این صندوق برای نامه‌نگاری با افراد نیست.',
    'Bu posta kutusu kişilere yazmak için değil.',
  ],
  EMAIL_NO_CAMPAIGNS: [
    'Campaigns of this sort do not leave from this mailbox. Whoever manages it can allow them.',
    'این نوع کمپین از این صندوق ارسال نمی‌شود. مدیر آن می‌تواند اجازه دهد.',
    'Bu posta kutusundan bu tür kampanyalar gönderilmez. Yöneticisi izin verebilir.',
  ],
  EMAIL_RECIPIENT_INELIGIBLE: [
    'Somebody to whom this email goes has not agreed to it any more, or has no part in its record. Look at the recipients again.',
    'یکی از گیرندگان دیگر با این ایمیل موافق نیست یا نقشی در پروندهٔ آن ندارد. گیرندگان را دوباره ببینید.',
    'Alıcılardan biri artık böyle e-posta istemiyor ya da bu kayıtla ilgili değil. Alıcılara yeniden bakın.',
  ],
  EMAIL_SENDER_UNVERIFIED: [
    'Verify the address of this mailbox before you send from it.',
    'پیش از ارسال از این صندوق، نشانی آن را تأیید کنید.',
    'Bu posta kutusundan göndermeden önce adresini doğrulayın.',
  ],
} as const
export type EmailErrorCode = keyof typeof EMAIL_ERRORS
export const EMAIL_ERROR_CODES = Object.keys(EMAIL_ERRORS) as [EmailErrorCode, ...EmailErrorCode[]]
