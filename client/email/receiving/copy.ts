import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Automatic receiving': ['دریافت خودکار', 'Yenileri kendiliğinden al'],
  'Automatic receiving status': ['وضعیت دریافت خودکار', 'Otomatik alma durumu'],
  'Automatic receive is off': ['دریافت خودکار خاموش است', 'Otomatik alma kapalı'],
  'Scheduled to receive': ['دریافت زمان‌بندی شده است', 'Alma zamanlandı'],
  'A receive attempt is in progress': ['دریافت در جریان است', 'Alma sürüyor'],
  'Waiting before another receive attempt': ['در انتظار تلاش بعدی برای دریافت', 'Yeni alma denemesi bekleniyor'],
  'Automatic receive is paused; explicit review is required': [
    'دریافت خودکار متوقف است؛ کسی باید آن را بررسی کند',
    'Otomatik alma duraklatıldı; birinin gözden geçirmesi gerekiyor',
  ],
  'Automatic receive remains enabled.': ['دریافت خودکار روشن می‌ماند.', 'Otomatik alma açık kalıyor.'],
  'Receiving is configured.': ['دریافت تنظیم شده است.', 'Alma ayarlandı.'],
  'Ririda has paused background receiving. Your saved settings are unchanged. Reviewing connection access does not lift this service pause.':
    [
      'ریریدا دریافت در پس‌زمینه را متوقف کرده است. تنظیمات ذخیره‌شدهٔ شما تغییری نکرده‌اند. بررسی دسترسی اتصال این توقف را برنمی‌دارد.',
      'Ririda arka planda almayı duraklattı. Kayıtlı ayarlarınız değişmedi. Bağlantı erişimini gözden geçirmek bu duraklamayı kaldırmaz.',
    ],
  'Last completed receive:': ['آخرین دریافت کامل:', 'Son tamamlanan alma:'],
  'Next scheduled attempt:': ['تلاش بعدی:', 'Sonraki deneme:'],
  'Older mails to come: {0}': ['ایمیل‌های قدیمی‌تر در راه: {0}', 'Gelecek eski e-postalar: {0}'],
  'Original email request recovery': ['بازیابی درخواست اصلی ایمیل', 'Özgün e-posta isteğini kurtarma'],
  'The original request is unconfirmed. Check or cancel it before starting another. Checking never sends email.': [
    'درخواست اصلی تأیید نشده است. پیش از درخواست بعدی آن را بررسی یا لغو کنید. بررسی هرگز ایمیل نمی‌فرستد.',
    'Özgün istek onaylanmadı. Yenisine başlamadan onu denetleyin ya da iptal edin. Denetlemek hiçbir zaman e-posta göndermez.',
  ],
  'Checking current access…': ['در حال بررسی دسترسی فعلی…', 'Kontrol ediliyor…'],
  'Review current access': ['بررسی دسترسی فعلی', 'Geçerli erişimi gözden geçir'],
  'These times describe local receiving attempts. They do not prove server message totals or delivery.': [
    'این زمان‌ها تلاش‌های دریافت همین‌جا را نشان می‌دهند، نه شمار پیام‌های سرور یا تحویل آن‌ها را.',
    'Bu saatler buradaki alma denemelerini gösterir; sunucudaki mesaj sayısını ya da teslimi kanıtlamaz.',
  ],
  'Restoring access alone does not resume receiving. An eligible manager must review and resume it.': [
    'بازگرداندن دسترسی به‌تنهایی دریافت را از سر نمی‌گیرد. مدیری مجاز باید آن را بررسی و دوباره آغاز کند.',
    'Erişimi geri getirmek almayı tek başına sürdürmez. Yetkili bir yöneticinin gözden geçirip sürdürmesi gerekir.',
  ],
  'Automatic receive settings': ['تنظیمات دریافت خودکار', 'Otomatik alma ayarları'],
  'Check for new mail': ['بررسی ایمیل تازه', 'Yeni e-postaları denetle'],
  'Receiving is paused. New mail comes in again once you resume it.': [
    'دریافت متوقف است. پس از ازسرگیری، ایمیل تازه دوباره می‌رسد.',
    'Alma duraklatıldı. Siz sürdürünce yeni e-postalar yeniden gelir.',
  ],
  'Resume receiving': ['ازسرگیری دریافت', 'Almayı sürdür'],
  'Receive automatically': ['دریافت خودکار', 'Otomatik al'],
  'New mail comes by itself, and old mail since the chosen day.': [
    'ایمیل تازه خودبه‌خود می‌رسد، و ایمیل‌های قدیمی از روزی که انتخاب شده است.',
    'Yeni e-postalar kendiliğinden gelir, eskiler de seçilen günden itibaren.',
  ],
  'What is already here stays.': ['آنچه اینجاست می‌ماند.', 'Burada olanlar kalır.'],
  'Folders and beginning are chosen in the connection of the mailbox.': [
    'پوشه‌ها و آغاز دریافت در اتصال صندوق انتخاب می‌شوند.',
    'Klasörler ve başlangıç, posta kutusunun bağlantısında seçilir.',
  ],
  'Since {0}': ['از {0}', '{0} tarihinden beri'],
})
