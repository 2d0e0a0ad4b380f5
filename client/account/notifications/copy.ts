import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  'Calls on this device': ['تماس در این دستگاه', 'Bu cihazda aramalar'],
  'Calls ring here as any other call does, also while Ririda is closed.': [
    'تماس‌ها مانند هر تماس دیگری اینجا زنگ می‌خورند، حتی وقتی ریریدا بسته است.',
    'Aramalar, Ririda kapalıyken bile burada diğer aramalar gibi çalar.',
  ],
  Microphone: ['میکروفون', 'Mikrofon'],
  Siri: ['Siri', 'Siri'],
  Allowed: ['مجاز', 'İzinli'],
  Blocked: ['مسدود', 'Engellendi'],
  'Enable calling': ['فعال‌کردن تماس', 'Aramayı etkinleştir'],
  'Enable Ririda microphone access in device Settings.': [
    'اجازه میکروفون ریریدا را در تنظیمات دستگاه فعال کنید.',
    'Ririda’nın mikrofon erişimini cihaz ayarlarından açın.',
  ],
  'Incoming calls are not ready on this device yet. Try again.': [
    'تماس ورودی هنوز برای این دستگاه آماده نیست. دوباره تلاش کنید.',
    'Gelen aramalar bu cihazda henüz hazır değil. Tekrar deneyin.',
  ],
  'Calling enabled on this device.': ['تماس در این دستگاه فعال شد.', 'Bu cihazda arama etkinleştirildi.'],
  'Could not enable calling.': ['تماس فعال نشد.', 'Arama etkinleştirilemedi.'],
  'Allow Siri': ['اجازه به سیری', 'Siri’ye izin ver'],
  'Could not request Siri access.': ['درخواست دسترسی سیری انجام نشد.', 'Siri izni istenemedi.'],
  'Call colleagues by saying their name.': [
    'با گفتن نام همکاران به آن‌ها زنگ بزنید.',
    'İş arkadaşlarınızı adlarını söyleyerek arayın.',
  ],
  'Focus mode': ['حالت تمرکز', 'Odak modu'],
  'Quiet for as long as you like, with the people and the work that may still reach you.': [
    'سکوت تا هر وقت بخواهید، با افراد و کارهایی که همچنان اجازه دارند به شما برسند.',
    'İstediğiniz kadar sessizlik; size yine de ulaşabilecek kişiler ve işlerle birlikte.',
  ],
  'Ririda could not connect notifications. Try again.': [
    'اتصال اعلان‌های ریریدا برقرار نشد. دوباره تلاش کنید.',
    'Ririda bildirimleri bağlanamadı. Tekrar deneyin.',
  ],
  'In app': ['داخل برنامه', 'Uygulama içi'],
  'Device notifications': ['اعلان دستگاه', 'Cihaz bildirimleri'],
  'Web push': ['اعلان وب', 'Web bildirimi'],
  'Device push': ['اعلان دستگاه', 'Cihaz bildirimi'],

  'Task assignments': ['واگذاری تسک', 'Görev atamaları'],
  Comments: ['نظرها', 'Yorumlar'],
  '@Mentions': ['منشن‌ها', '@Bahsetmeler'],
  'Chat messages': ['پیام‌های چت', 'Sohbet mesajları'],
  'Incoming calls': ['تماس‌های ورودی', 'Gelen aramalar'],
  'Meetings and calendar': ['جلسه‌ها و تقویم', 'Toplantılar ve takvim'],
  Reminders: ['یادآورها', 'Hatırlatıcılar'],
  Approvals: ['تأییدها', 'Onaylar'],
  'Account security': ['امنیت حساب', 'Hesap güvenliği'],
  'Reports and digests': ['گزارش‌ها و خلاصه‌ها', 'Raporlar ve özetler'],

  'Delivery channels': ['کانال‌های تحویل', 'Bildirimler nereden gelsin'],
  'Manage notifications from all your workspaces.': [
    'اعلان‌های همه ورکاسپیس‌های شما.',
    'Tüm çalışma alanlarınızın bildirimlerini yönetin.',
  ],
  Enabled: ['فعال', 'Etkin'],
  Disabled: ['غیرفعال', 'Kapalı'],
  'Loading notification settings...': ['در حال بارگیری تنظیمات اعلان...', 'Bildirim ayarları yükleniyor...'],
  'Needs attention': ['نیاز به تنظیم', 'Ayarlanması gerekiyor'],
  'Needs server setup': ['نیازمند تنظیم سرور', 'Sunucu ayarı gerekiyor'],
  'No mobile number saved in profile': ['شماره موبایل در پروفایل ثبت نشده', 'Profilde cep telefonu numarası yok'],
  'Verify your mobile number to enable SMS': [
    'برای فعال‌سازی پیامک، شماره موبایل را تأیید کنید',
    'SMS için cep telefonunuzu doğrulayın',
  ],
  'Verify your account email to receive email notifications': [
    'برای دریافت اعلان ایمیلی، ایمیل حساب را تأیید کنید',
    'E-posta bildirimleri için hesap e-postanızı doğrulayın',
  ],
  'Verified number': ['شماره تأییدشده', 'Doğrulanmış numara'],
  'No active device registered': ['دستگاه فعالی ثبت نشده', 'Kayıtlı etkin cihaz yok'],
  '{0} device(s)': ['{0} دستگاه', '{0} cihaz'],
  'Ririda notification inbox': ['صندوق اعلان ریریدا', 'Ririda bildirim kutusu'],
  'Selected events': ['رویدادهای انتخاب‌شده', 'Seçili olaylar'],
  'All events': ['همه رویدادها', 'Tüm olaylar'],
  'No events selected': ['هیچ رویدادی انتخاب نشده است', 'Hiçbir olay seçilmedi'],
  'Verify email': ['تأیید ایمیل', 'E-postayı doğrula'],
  'Verify number': ['تأیید شماره', 'Numarayı doğrula'],
  'Change number': ['تغییر شماره', 'Numarayı değiştir'],
  Test: ['آزمایش', 'Dene'],
  'Sending...': ['در حال ارسال...', 'Gönderiliyor...'],
  'Last send to this device': ['آخرین وضعیت ارسال به این دستگاه', 'Bu cihaza son gönderim'],
  'Provider accepted': ['پذیرفته‌شده توسط سرویس', 'Sağlayıcı kabul etti'],
  'Failed; test again': ['ناموفق؛ دوباره آزمایش کنید', 'Başarısız; yeniden deneyin'],
  'Send a test to check the server-to-device push path.': [
    'برای بررسی مسیر سرور تا این دستگاه، اعلان آزمایشی بفرستید.',
    'Bildirimlerin bu cihaza gelip gelmediğini deneyin.',
  ],

  'Customize by event': ['اعلان هر رویداد', 'Olaya göre özelleştir'],
  'Turn on a delivery channel, then choose its events. Chat alerts also follow each conversation’s settings.': [
    'ابتدا کانال تحویل را روشن کنید، سپس رویدادهای دلخواه را انتخاب کنید. تنظیمات هر گفت‌وگو برای اعلان‌های چت نیز اعمال می‌شود.',
    'Önce nereden haber almak istediğinizi, sonra nelerden haber almak istediğinizi seçin. Sohbetlerde her sohbetin kendi ayarı da geçerlidir.',
  ],

  'Schedule and quiet hours': ['زمان‌بندی و آرامش', 'Program ve sessiz saatler'],
  'Sounds for messages and raised hands in meetings': [
    'صدا برای پیام‌ها و دست‌های بالا در جلسه‌ها',
    'Toplantılarda mesaj ve el kaldırma sesleri',
  ],
  'Quiet hours': ['ساعات سکوت', 'Sessiz saatler'],
  'Non-urgent delivery is held during this window.': [
    'اعلان‌های غیرضروری در این بازه نگه داشته می‌شوند.',
    'Acil olmayan bildirimler bu aralıkta bekletilir.',
  ],
  'Email digest': ['خلاصه ایمیل', 'E-posta özeti'],
  Instant: ['فوری', 'Anında'],
  'Hourly digest': ['خلاصه ساعتی', 'Saatlik özet'],
  'Daily digest': ['خلاصه روزانه', 'Günlük özet'],
  'Weekly digest (Monday)': ['خلاصه هفتگی (دوشنبه)', 'Haftalık özet (Pazartesi)'],
  'Digest time': ['زمان خلاصه', 'Özet saati'],

  'Save notifications': ['ذخیره اعلان‌ها', 'Bildirimleri kaydet'],
  'Notification settings saved': ['تنظیمات اعلان ذخیره شد', 'Bildirim ayarları kaydedildi'],
  'Could not save notification settings': ['ذخیره تنظیمات اعلان انجام نشد', 'Bildirim ayarları kaydedilemedi'],
  'Test accepted by the provider. Check this device for the notification.': [
    'سرویس ارسال، پیام آزمایشی را پذیرفت؛ رسیدن آن را روی دستگاه بررسی کنید.',
    'Deneme gönderildi. Bu cihaza geldi mi, bakın.',
  ],
  'Test SMS accepted': ['پیامک آزمایشی پذیرفته شد', 'Deneme SMS’i gönderildi'],
  'The SMS provider accepted the test message. Check your verified phone.': [
    'سرویس پیامک، پیام آزمایشی را پذیرفت. گوشی مربوط به شماره تأییدشده را بررسی کنید.',
    'Deneme gönderildi. Telefonunuza bakın.',
  ],
  'Test email accepted': ['ایمیل آزمایشی پذیرفته شد', 'Deneme e-postası gönderildi'],
  'The mail server accepted the test message. Check your account inbox and spam folder.': [
    'سرور ایمیل، پیام آزمایشی را پذیرفت. صندوق ورودی و پوشه هرزنامه ایمیل حساب را بررسی کنید.',
    'Deneme gönderildi. Gelen kutunuza ve istenmeyen klasörüne bakın.',
  ],
  'Test added to your notification Inbox.': [
    'اعلان آزمایشی به صندوق اعلان اضافه شد.',
    'Deneme, bildirim kutunuza eklendi.',
  ],
  'Test delivery failed': ['ارسال پیام آزمایشی انجام نشد', 'Deneme gönderilemedi'],
  'Enable browser notification permission first.': [
    'ابتدا اجازه اعلان مرورگر را فعال کنید.',
    'Önce tarayıcının bildirim iznini açın.',
  ],
  'Enable Ririda notifications in device Settings.': [
    'اجازه اعلان ریریدا را در تنظیمات دستگاه فعال کنید.',
    'Cihaz ayarlarından Ririda bildirimlerini açın.',
  ],
  'Could not register push on this device.': [
    'ثبت اعلان برای این دستگاه انجام نشد.',
    'Bu cihaz bildirimler için kaydedilemedi.',
  ],

  'Chat notification exceptions': ['استثناهای اعلان چت', 'Sohbet bildirimi istisnaları'],
  'Loading exceptions…': ['در حال بارگیری استثناها…', 'İstisnalar yükleniyor…'],
  'Chat notifications are off except': ['اعلان چت خاموش است، به‌جز', 'Sohbet bildirimleri kapalı, şunlar hariç'],
  'Active exceptions': ['استثناهای فعال', 'Etkin istisnalar'],
  'No active exceptions': ['بدون استثنای فعال', 'Etkin istisna yok'],
  'Off except': ['خاموش، به‌جز', 'Kapalı, şunlar hariç'],
  'Turning a global control off disables its earlier exceptions. Turning a conversation on asks you to confirm an exception. Quiet hours, Focus, and contact verification still apply.':
    [
      'خاموش کردن تنظیمات کلی، استثناهای قبلی همان کانال را غیرفعال می‌کند. روشن کردن یک گفت‌وگو با تأیید شما استثنا می‌سازد. ساعات سکوت، تمرکز و تأیید مقصد همچنان اعمال می‌شوند.',
      'Genel bir ayarı kapatırsanız oradaki istisnalar da kapanır. Tek bir sohbet için açmak isterseniz size sorulur. Sessiz saatler ve Odaklanma yine geçerlidir.',
    ],
  'Exceptions across your workspaces. Changes save immediately. An off exception follows global settings.': [
    'استثناهای همه ورکاسپیس‌ها. تغییرات فوراً ذخیره می‌شوند. استثنای خاموش از تنظیمات کلی پیروی می‌کند.',
    'Tüm çalışma alanlarınızdaki istisnalar. Değişiklikler hemen kaydedilir. Kapalı bir istisna genel ayarlara uyar.',
  ],
  'Save your global settings changes first.': [
    'ابتدا تغییرات تنظیمات کلی را ذخیره کنید.',
    'Önce genel ayarlardaki değişiklikleri kaydedin.',
  ],
  'Search conversations': ['جستجوی گفت‌وگو', 'Sohbet ara'],
  'Could not load exceptions.': ['استثناها بارگیری نشدند.', 'İstisnalar yüklenemedi.'],
  'No exceptions found. To add one, turn on notifications in a conversation.': [
    'استثنایی یافت نشد. برای افزودن استثنا، اعلان یک گفت‌وگو را روشن کنید.',
    'İstisna bulunamadı. Eklemek için bir sohbetin bildirimlerini açın.',
  ],
  'Only when I’m mentioned': ['فقط وقتی منشن می‌شوم', 'Yalnızca benden bahsedildiğinde'],
  'Could not save notification exception': ['استثنای اعلان ذخیره نشد', 'Bildirim istisnası kaydedilemedi'],
  'Mobile number verified': ['شماره موبایل تأیید شد', 'Cep telefonu doğrulandı'],
  'To receive SMS notifications, turn on SMS and save your settings.': [
    'برای دریافت اعلان پیامکی، پیامک را فعال کنید و تنظیمات را ذخیره کنید.',
    'SMS bildirimleri almak için SMS’i açıp ayarlarınızı kaydedin.',
  ],
})
