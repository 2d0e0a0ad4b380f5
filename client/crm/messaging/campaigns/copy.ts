import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Queued: ['در صف', 'Sırada'],
  Submitting: ['در حال ارسال', 'Gönderiliyor'],
  'SMTP accepted': ['پذیرفته‌شده در SMTP', 'SMTP kabul etti'],
  Rejected: ['ردشده', 'Reddedildi'],
  'Submission uncertain': ['ارسال نامشخص', 'Gönderim belirsiz'],
  Cancelled: ['لغوشده', 'İptal edildi'],
  'Not submitted': ['ارسال‌نشده', 'Gönderilmedi'],
  'Excluded by your review': ['کنارگذاشته‌شده در بازبینی شما', 'İncelemenizde çıkarıldı'],
  'Choose an exact contact': ['یک راه تماس دقیق انتخاب کنید', 'Kesin bir iletişim bilgisi seçin'],
  'Multiple phones; choose one exact contact': [
    'چند شماره دارد؛ یکی را دقیق انتخاب کنید',
    'Birden çok telefon; birini kesin olarak seçin',
  ],
  'Choose this person through the original company relationship': [
    'این شخص را از طریق رابطهٔ شرکت انتخاب کنید',
    'Bu kişiyi şirket ilişkisi üzerinden seçin',
  ],
  'Exact-purpose consent required': ['رضایت برای همین هدف لازم است', 'Tam bu amaç için izin gerekli'],
  'Opted out': ['لغو کرده', 'Vazgeçti'],
  'Destination conflict; review native customer identity': [
    'مقصد مشترک است؛ هویت مشتری را بازبینی کنید',
    'Hedef çakışıyor; müşteri kimliğini inceleyin',
  ],
  'The selected contact changed': ['راه تماس انتخاب‌شده تغییر کرده است', 'Seçilen iletişim bilgisi değişti'],
  'The original relationship changed': ['رابطهٔ اصلی تغییر کرده است', 'Asıl ilişki değişti'],
  'Unsupported provider input': ['ارائه‌دهنده آن را پشتیبانی نمی‌کند', 'Sağlayıcı bunu desteklemiyor'],
  'Original source access changed': ['دسترسی به منبع اصلی تغییر کرده است', 'Asıl kaynağa erişim değişti'],
  'Add a current email contact to this customer.': [
    'یک نشانی ایمیل فعلی برای این مشتری اضافه کنید.',
    'Bu müşteriye güncel bir e-posta adresi ekleyin.',
  ],
  'Choose one exact email contact.': ['یک نشانی ایمیل را دقیق انتخاب کنید.', 'Kesin bir e-posta adresi seçin.'],
  'Choose a person with a current company relationship.': [
    'شخصی را انتخاب کنید که اکنون با شرکت رابطه دارد.',
    'Şirketle güncel ilişkisi olan bir kişi seçin.',
  ],
  'This email is shared by multiple customers. Keep only the intended customer.': [
    'این ایمیل میان چند مشتری مشترک است. فقط مشتری مورد نظر را نگه دارید.',
    'Bu e-postayı birden çok müşteri paylaşıyor. Yalnızca amaçlanan müşteriyi bırakın.',
  ],
  'Review the current contact, relationship and email consent.': [
    'راه تماس، رابطه و رضایت ایمیل را بازبینی کنید.',
    'Güncel iletişim bilgisini, ilişkiyi ve e-posta iznini inceleyin.',
  ],
  'In review': ['در حال بازبینی', 'İnceleniyor'],
  Active: ['فعال', 'Etkin'],
  Paused: ['متوقف', 'Duraklatıldı'],
  Ended: ['پایان‌یافته', 'Bitti'],
  'Somebody has paused it.': ['کسی آن را متوقف کرده است.', 'Biri onu duraklattı.'],
  'As much has left as you allow.': [
    'به اندازه‌ای که اجازه داده‌اید ارسال شده است.',
    'İzin verdiğiniz kadar gönderildi.',
  ],
  'The account does not let us in, or refuses to send this.': [
    'حساب اجازهٔ ورود نمی‌دهد یا از ارسال این خودداری می‌کند.',
    'Hesap bizi içeri almıyor veya bunu göndermeyi reddediyor.',
  ],
  'The account does not send from there any more, or does not receive answers.': [
    'حساب دیگر از آنجا ارسال نمی‌کند یا پاسخ‌ها را دریافت نمی‌کند.',
    'Hesap artık oradan göndermiyor veya yanıtları almıyor.',
  ],
  'Whoever has launched it may not send campaigns any more.': [
    'کسی که آن را آغاز کرده دیگر اجازهٔ ارسال کمپین ندارد.',
    'Bunu başlatan kişi artık kampanya gönderemez.',
  ],
  'Nothing could leave for an hour. Look whether it is still the time for it.': [
    'یک ساعت چیزی ارسال نشد. ببینید هنوز وقت مناسبی است یا نه.',
    'Bir saat boyunca bir şey gönderilemedi. Hâlâ uygun zaman mı, bakın.',
  ],
  'The provider could not be reached for a day.': [
    'یک روز به ارائه‌دهنده دسترسی نبود.',
    'Sağlayıcıya bir gün boyunca ulaşılamadı.',
  ],

  'Cancel remaining recipients': ['لغو گیرندگان باقی‌مانده', 'Kalan alıcıları iptal et'],
  'Whoever still waits gets nothing. What has left already stays as it is.': [
    'کسانی که هنوز منتظرند چیزی دریافت نمی‌کنند. آنچه ارسال شده همان‌گونه می‌ماند.',
    'Hâlâ bekleyenler hiçbir şey almaz. Gönderilmiş olanlar olduğu gibi kalır.',
  ],
  'Keep the run': ['ادامهٔ اجرا', 'Çalıştırmayı sürdür'],
  'Pause run': ['توقف اجرا', 'Duraklat'],
  'Resume run': ['ادامهٔ اجرا', 'Sürdür'],
  'Eligible original remaining recipients': ['گیرندگان باقی‌ماندهٔ مجاز', 'Kalan uygun alıcılar'],
  'Estimated parts': ['تعداد تقریبی بخش‌ها', 'Tahmini parça'],
  'Review and resume original recipients': ['بازبینی و ادامه برای گیرندگان اصلی', 'Asıl alıcıları incele ve sürdür'],
  'Resume reviewed original recipients': ['ادامه برای گیرندگان بازبینی‌شده', 'İncelenen alıcılarla sürdür'],
  'Already submitting messages cannot be recalled. Submitted or unknown messages are never replayed by this action.': [
    'پیام‌های در حال ارسال را نمی‌توان پس گرفت. پیام‌های ارسال‌شده یا نامعلوم با این کار تکرار نمی‌شوند.',
    'Gönderilmekte olan mesajlar geri alınamaz. Gönderilmiş veya sonucu bilinmeyen mesajlar yinelenmez.',
  ],
  'Estimated SMS-part limit': ['سقف تعداد تقریبی بخش‌های پیامک', 'Tahmini SMS parçası sınırı'],
  'Reviewing current qualification…': ['در حال بازبینی شرایط…', 'Güncel uygunluk inceleniyor…'],
  'I reviewed the original remaining recipients. No new members, replacement contacts or replayed messages will be added.':
    [
      'گیرندگان باقی‌مانده را بازبینی کردم. عضو تازه، راه تماس جایگزین یا پیام تکراری اضافه نمی‌شود.',
      'Kalan alıcıları inceledim. Yeni üye, yedek iletişim bilgisi veya yinelenen mesaj eklenmeyecek.',
    ],
  'Not sent again': ['دوباره فرستاده نمی‌شود', 'Yeniden gönderilmez'],
  Answered: ['پاسخ داده', 'Yanıtladı'],
  'Unverified report observation: {0}': ['گزارش تأییدنشده: {0}', 'Doğrulanmamış rapor: {0}'],
  'No exact contact selected': ['نشانی دقیقی انتخاب نشده', 'Kesin iletişim bilgisi seçilmedi'],
  'Excluded before queueing': ['پیش از صف کنار گذاشته شد', 'Sıraya alınmadan çıkarıldı'],
  'No campaign runs yet.': ['هنوز اجرایی از این کمپین نیست.', 'Henüz kampanya çalıştırması yok.'],
  'Campaign run': ['اجرای کمپین', 'Kampanya çalıştırması'],
  Scheduled: ['زمان‌بندی‌شده', 'Planlandı'],
  'It goes on by itself': ['خودش ادامه می‌یابد', 'Kendiliğinden sürer'],
  'of {0} handed over': ['از {0} تحویل داده شد', '/ {0} teslim edildi'],
  'Handed over': ['تحویل داده شده', 'Teslim edildi'],
  'All recipients': ['همهٔ گیرندگان', 'Tüm alıcılar'],
  'Search recipients': ['جستجوی گیرندگان', 'Alıcılarda ara'],
  'SMTP acceptance and report observations do not confirm final delivery. Uncertain submissions are not automatically repeated.':
    [
      'پذیرش SMTP و گزارش‌ها تحویل نهایی را تأیید نمی‌کنند. ارسال‌های نامشخص خودبه‌خود تکرار نمی‌شوند.',
      'SMTP kabulü ve raporlar son teslimi doğrulamaz. Belirsiz gönderimler kendiliğinden yinelenmez.',
    ],
  'Nobody here.': ['کسی اینجا نیست.', 'Burada kimse yok.'],
})
