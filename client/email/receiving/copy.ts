import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Automatic receiving': ['دریافت خودکار', 'Yenileri kendiliğinden al'],
  'Automatic receiving status': ['وضعیت دریافت خودکار', 'Yeni e-postalar geliyor mu?'],
  'Automatic receive is off': ['دریافت خودکار خاموش است', 'Yeni e-postalar alınmıyor'],
  'Scheduled to receive': ['دریافت زمان‌بندی شده است', 'Açık'],
  'A receive attempt is in progress': ['دریافت در جریان است', 'E-postalar alınıyor'],
  'Waiting before another receive attempt': ['در انتظار تلاش بعدی برای دریافت', 'Biraz sonra yeniden denenecek'],
  'Automatic receive is paused; explicit review is required': [
    'دریافت خودکار متوقف است؛ کسی باید آن را بررسی کند',
    'Duraklatıldı, birinin devam ettirmesi gerekiyor',
  ],
  'Automatic receive remains enabled.': ['دریافت خودکار روشن می‌ماند.', 'Yeni e-postalar gelmeye devam ediyor.'],
  'Receiving is configured.': ['دریافت تنظیم شده است.', 'Ayarlandı.'],
  'Ririda has paused background receiving. Your saved settings are unchanged. Reviewing connection access does not lift this service pause.':
    [
      'ریریدا دریافت در پس‌زمینه را متوقف کرده است. تنظیمات ذخیره‌شدهٔ شما تغییری نکرده‌اند. بررسی دسترسی اتصال این توقف را برنمی‌دارد.',
      'Ririda yeni e-posta almayı duraklattı. Ayarlarınız değişmedi; yapmanız gereken bir şey yok.',
    ],
  'Last completed receive:': ['آخرین دریافت کامل:', 'En son alındı:'],
  'Next scheduled attempt:': ['تلاش بعدی:', 'Sonraki deneme:'],
  'Older mails to come: {0}': ['ایمیل‌های قدیمی‌تر در راه: {0}', 'Henüz gelmemiş eski e-postalar: {0}'],
  'Original email request recovery': ['بررسی درخواست قبلی', 'Yarım kalan işlem'],
  'The original request is unconfirmed. Check or cancel it before starting another. Checking never sends email.': [
    'معلوم نیست درخواست قبلی انجام شده باشد. نخست آن را بررسی یا لغو کنید. با بررسی، ایمیلی فرستاده نمی‌شود.',
    'Önceki işlemin sonucu belli değil. Önce onu kontrol edin veya iptal edin. Kontrol etmek hiçbir zaman e-posta göndermez.',
  ],
  'Checking current access…': ['در حال بررسی دسترسی فعلی…', 'Kontrol ediliyor…'],
  'Review current access': ['بررسی دسترسی فعلی', 'Yeniden kontrol et'],
  'These times describe local receiving attempts. They do not prove server message totals or delivery.': [
    'این‌ها زمان‌هایی است که ایمیل تازه بررسی شده است.',
    'Bunlar e-postaların alınmaya çalışıldığı saatlerdir.',
  ],
  'Restoring access alone does not resume receiving. An eligible manager must review and resume it.': [
    'برای ادامهٔ دریافت، مدیر باید آن را دوباره آغاز کند.',
    'E-postalar, bir yönetici devam ettirene kadar alınmaz.',
  ],
  'Automatic receive settings': ['تنظیمات دریافت خودکار', 'Gelen e-posta ayarları'],
  'Check for new mail': ['بررسی ایمیل تازه', 'Yeni e-postaları getir'],
  'Receiving is paused. New mail comes in again once you resume it.': [
    'دریافت متوقف است. پس از ازسرگیری، ایمیل تازه دوباره می‌رسد.',
    'E-posta alma duraklatıldı. Devam ettirince yeni e-postalar gelir.',
  ],
  'Resume receiving': ['ازسرگیری دریافت', 'Devam ettir'],
  'Receive automatically': ['دریافت خودکار', 'Kendiliğinden al'],
  'New mail comes by itself, and old mail since the chosen day.': [
    'ایمیل تازه خودبه‌خود می‌رسد، و ایمیل‌های قدیمی از روزی که انتخاب شده است.',
    'Yeni e-postalar kendiliğinden gelir, eskiler de seçtiğiniz günden itibaren.',
  ],
  'What is already here stays.': ['آنچه اینجاست می‌ماند.', 'Gelmiş olanlar kalır.'],
  'Folders and beginning are chosen in the connection of the mailbox.': [
    'پوشه‌ها و آغاز دریافت در اتصال صندوق انتخاب می‌شوند.',
    'Hangi klasörlerin, hangi günden itibaren alınacağını posta kutusunun bağlantısında seçin.',
  ],
  'Since {0}': ['از {0}', '{0} tarihinden beri'],
  Disconnected: ['قطع شده', 'Bağlı değil'],
  'Mailbox connections': ['اتصال‌های صندوق', 'Posta kutusu bağlantıları'],
  'This folder is not received.': ['این پوشه دریافت نمی‌شود.', 'Bu klasörün e-postaları alınmıyor.'],
  'Choose folders to receive': ['انتخاب پوشه‌های دریافت', 'Hangi klasörler alınsın'],
  'Receiving is paused': ['دریافت متوقف است', 'E-posta alma duraklatıldı'],
  'New mail comes in again once somebody resumes it.': [
    'ایمیل تازه وقتی دوباره می‌رسد که کسی دریافت را از سر بگیرد.',
    'Biri devam ettirince yeni e-postalar gelir.',
  ],
  'Ririda has paused background receiving.': [
    'ریریدا دریافت خودکار را متوقف کرده است.',
    'Ririda yeni e-posta almayı duraklattı.',
  ],
})
