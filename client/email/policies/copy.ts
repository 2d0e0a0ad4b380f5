import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  'Choose a verified mailbox.': ['یک صندوق پستی تأییدشده انتخاب کنید.', 'Doğrulanmış bir posta kutusu seçin.'],
  'Mailbox rules': ['قاعده‌های صندوق', 'Posta kutusu kuralları'],
  'Automatic replies': ['پاسخ خودکار', 'Otomatik yanıtlar'],
  Forwarding: ['هدایت', 'Yönlendirme'],
  Quarantine: ['قرنطینه', 'Karantina'],

  'Automatic replies and forwarding': ['پاسخ خودکار و هدایت', 'Otomatik yanıtlar ve yönlendirme'],
  'What your mailboxes do by themselves while you are away.': [
    'آنچه صندوق‌های شما در نبودتان خودکار انجام می‌دهند.',
    'Siz yokken posta kutularınızın kendiliğinden yaptıkları.',
  ],

  'Vacation reply settings': ['تنظیمات پاسخ مرخصی', 'İzindeyken otomatik yanıt'],
  'Vacation reply': ['پاسخ مرخصی', 'İzin yanıtı'],
  'Automatic replies are off.': ['پاسخ خودکار خاموش است.', 'Otomatik yanıtlar kapalı.'],
  'Automatic replies are scheduled.': ['پاسخ خودکار زمان‌بندی شده است.', 'Otomatik yanıtlar planlandı.'],
  'Automatic replies are active.': ['پاسخ خودکار فعال است.', 'Otomatik yanıtlar etkin.'],
  'The reply period has ended.': ['بازه پاسخ خودکار پایان یافته است.', 'Yanıt süresi sona erdi.'],
  'Sending permission is required to enable automatic replies.': [
    'برای فعال کردن پاسخ خودکار، اجازهٔ ارسال لازم است.',
    'Otomatik yanıtlar için e-posta gönderme izniniz olmalı.',
  ],
  'Reply time zone': ['منطقهٔ زمانی پاسخ', 'Yanıt saat dilimi'],
  'First reply time': ['زمان نخستین پاسخ', 'İlk yanıt zamanı'],
  'Last reply time': ['زمان آخرین پاسخ', 'Son yanıt zamanı'],
  'Choose a valid date and time in this time zone.': [
    'تاریخ و ساعتی انتخاب کنید که در این منطقهٔ زمانی وجود دارد.',
    'Bu saat diliminde geçerli bir tarih ve saat seçin.',
  ],
  'Reply subject': ['موضوع پاسخ', 'Yanıt konusu'],
  'Reply message': ['متن پاسخ', 'Yanıt metni'],
  'Reply only to selected contacts': ['پاسخ فقط به مخاطبان انتخاب‌شده', 'Yalnızca seçilen kişilere yanıt ver'],
  'Choose reply contacts': ['انتخاب مخاطبان پاسخ', 'Yanıt alacak kişileri seç'],
  'Choose up to 20 workspace people. This reviewed list stays fixed until you update it.': [
    'تا ۲۰ نفر از افراد ورکاسپیس را انتخاب کنید.',
    'Çalışma alanından en çok 20 kişi seçin. Liste siz değiştirene kadar aynı kalır.',
  ],
  'Verify this mailbox as a sender in Email → Connections for the complete reply period. Replies continue while Ririda is closed.':
    [
      'این صندوق را در «ایمیل ← اتصال‌ها» برای تمام بازهٔ پاسخ به‌عنوان فرستنده تأیید کنید. پاسخ‌ها وقتی ریریدا بسته است هم ادامه دارند.',
      'Önce E-posta → Bağlantılar bölümünde bu posta kutusunun gönderen adresini doğrulayın; doğrulama yanıt süresi boyunca geçerli olmalı. Ririda kapalıyken de yanıt gönderilir.',
    ],
  'Review vacation reply': ['بررسی پاسخ مرخصی', 'Yanıtı kontrol et'],
  'Review stopping automatic replies': ['توقف پاسخ خودکار', 'Otomatik yanıtları durdur'],

  'Replies start:': ['آغاز پاسخ‌ها:', 'Başlangıç:'],
  'Replies end:': ['پایان پاسخ‌ها:', 'Bitiş:'],
  'Only these selected contacts receive replies:': [
    'فقط این مخاطبان انتخاب‌شده پاسخ می‌گیرند:',
    'Yalnızca şu kişiler yanıt alır:',
  ],
  'The mail server replies at most once to each sender within four days. Mailing lists, automated messages and marked spam are excluded. Incoming mail follows your existing forwarding settings.':
    [
      'سرور ایمیل به هر فرستنده در چهار روز حداکثر یک بار پاسخ می‌دهد. فهرست‌های پستی، پیام‌های خودکار و هرزنامه‌های علامت‌خورده پاسخی نمی‌گیرند. ایمیل‌های دریافتی از تنظیمات هدایت شما پیروی می‌کنند.',
      'Her gönderen dört günde en çok bir yanıt alır. Posta listelerine, otomatik mesajlara ve istenmeyenlere yanıt verilmez. Yönlendirme ayarlarınız değişmez.',
    ],

  'Mailbox connections': ['اتصال‌های صندوق', 'Posta kutusu bağlantıları'],
  'Mail forwarding settings': ['تنظیمات هدایت ایمیل', 'E-posta yönlendirme ayarları'],
  'Forward incoming mail': ['هدایت ایمیل‌های دریافتی', 'Gelen e-postayı yönlendir'],
  'Forwarding is off.': ['هدایت خاموش است.', 'Yönlendirme kapalı.'],
  'Forwarding has ended. Incoming mail stays here.': [
    'هدایت پایان یافته است. ایمیل‌های دریافتی همین‌جا می‌مانند.',
    'Yönlendirme sona erdi. E-postalar burada kalıyor.',
  ],
  'Destination verification expired. Incoming mail stays here.': [
    'مهلت تأیید مقصد گذشته است. ایمیل‌های دریافتی همین‌جا می‌مانند.',
    'Yönlendirilen adresin doğrulama süresi doldu. E-postalar burada kalıyor.',
  ],
  'Verified destination:': ['مقصد تأییدشده:', 'Yönlendirilen adres:'],
  'A local copy is kept.': ['یک نسخه اینجا نگه داشته می‌شود.', 'Burada bir kopya saklanıyor.'],
  'No local copy while forwarding is active.': [
    'تا وقتی هدایت فعال است، نسخه‌ای اینجا نمی‌ماند.',
    'Yönlendirme açıkken burada kopya kalmaz.',
  ],
  'Verification ends:': ['پایان تأیید:', 'Doğrulamanın bitişi:'],
  'Choose a connected mailbox whose address you have verified in Email → Connections. Only current destinations you can access are listed.':
    [
      'صندوق متصلی را انتخاب کنید که نشانی‌اش را در «ایمیل ← اتصال‌ها» تأیید کرده‌اید. فقط مقصدهای معتبری که به آن‌ها دسترسی دارید آمده‌اند.',
      'E-posta → Bağlantılar bölümünde adresini doğruladığınız bir posta kutusu seçin.',
    ],
  'Verified forwarding destination': ['مقصد تأییدشدهٔ هدایت', 'Nereye yönlendirilsin'],
  'Choose a verified mailbox': ['یک صندوق تأییدشده انتخاب کنید', 'Posta kutusu seçin'],
  'No verified destination on this page. Connect and verify an external mailbox, then refresh.': [
    'در این صفحه مقصد تأییدشده‌ای نیست. یک صندوق بیرونی را وصل و تأیید کنید و سپس تازه‌سازی کنید.',
    'Burada uygun adres yok. Dışarıdan bir posta kutusu bağlayıp doğrulayın, sonra yenileyin.',
  ],
  'More verified destinations': ['مقصدهای تأییدشدهٔ بیشتر', 'Daha fazla'],
  'First destinations page': ['صفحهٔ نخست مقصدها', 'Başa dön'],
  'Refresh destinations': ['تازه‌سازی مقصدها', 'Yenile'],
  'Keep a copy in this mailbox': ['نگه داشتن نسخه‌ای در این صندوق', 'Bu posta kutusunda bir kopya sakla'],
  'Forwarding ends when address verification expires:': [
    'هدایت با پایان مهلت تأیید نشانی تمام می‌شود:',
    'Yönlendirme şu tarihte biter:',
  ],
  'This applies to new incoming mail. After verification expires, mail is delivered here until you verify and review the destination again.':
    [
      'این برای ایمیل‌های تازه است. پس از پایان مهلت تأیید، ایمیل‌ها همین‌جا می‌مانند تا دوباره تأیید کنید.',
      'Yalnızca yeni gelen e-postalar yönlendirilir. Doğrulamanın süresi dolunca e-postalar yeniden buraya gelir.',
    ],
  'Review forwarding': ['بررسی هدایت', 'Yönlendirmeyi kontrol et'],
  'Review stopping forwarding': ['توقف هدایت', 'Yönlendirmeyi durdur'],

  'Quarantined messages': ['پیام‌های قرنطینه‌شده', 'Karantinadaki e-postalar'],
  'Review sender and subject before choosing an action. Message content stays on the mail server.': [
    'پیش از تصمیم، فرستنده و موضوع را ببینید.',
    'Ne yapacağınıza karar vermeden önce gönderene ve konuya bakın. E-postanın içeriği sunucuda kalır.',
  ],
  'Choose a quarantined message': ['یک پیام قرنطینه‌شده انتخاب کنید', 'E-posta seçin'],
  'Choose a message': ['یک پیام انتخاب کنید', 'E-posta seçin'],
  '(No subject)': ['(بدون موضوع)', '(Konu yok)'],
  'No quarantined messages on this page.': ['در این صفحه پیام قرنطینه‌شده‌ای نیست.', 'Burada e-posta yok.'],
  'More quarantined messages': ['پیام‌های قرنطینه‌شدهٔ بیشتر', 'Daha fazla'],
  'First quarantine page': ['صفحهٔ نخست قرنطینه', 'Başa dön'],
  'This list has expired. Refresh before reviewing a message.': [
    'این فهرست قدیمی شده است. آن را تازه‌سازی کنید.',
    'Bu liste eskidi. Önce yenileyin.',
  ],
  'Refresh quarantine': ['تازه‌سازی قرنطینه', 'Yenile'],
  '{0} bytes': ['{0} بایت', '{0} bayt'],
  'This message cannot be released or used for training because its safety or format is unverified. You can discard it.':
    [
      'این پیام را نمی‌توان آزاد کرد یا برای آموزش به کار برد، چون ایمنی یا قالب آن تأیید نشده است. می‌توانید حذفش کنید.',
      'Bu e-posta güvenli olmayabilir, bu yüzden yalnızca silinebilir.',
    ],
  'Somebody else may have written it in this name.': [
    'شاید کس دیگری آن را به این نام نوشته باشد.',
    'Bunu bu adla başka biri yazmış olabilir.',
  ],
  'It looks like spam.': ['به هرزنامه می‌ماند.', 'İstenmeyen e-postaya benziyor.'],
  'An action already has an original record. Check its status in the history below.': [
    'برای این پیام پیش‌تر تصمیمی گرفته شده است. وضعیتش را پایین ببینید.',
    'Bunun için zaten bir şey yapıldı. Sonucuna aşağıdaki geçmişten bakın.',
  ],
  'Discard quarantined message': ['حذف پیام قرنطینه‌شده', 'Sil'],
  'Release to this mailbox': ['آزادسازی برای این صندوق', 'Posta kutusuna al'],
  'Teach as spam': ['آموزش به‌عنوان هرزنامه', 'İstenmeyen olarak işaretle'],
  'Teach as wanted mail': ['آموزش به‌عنوان ایمیل مطلوب', 'İstenen olarak işaretle'],

  'New mail goes to {0} until {1}.': [
    'ایمیل‌های تازه تا {1} به {0} می‌روند.',
    'Yeni e-postalar {1} tarihine kadar {0} adresine gider.',
  ],
  'New mail is no longer answered automatically.': [
    'ایمیل‌های تازه دیگر خودکار پاسخ نمی‌گیرند.',
    'Yeni e-postalara artık otomatik yanıt verilmez.',
  ],
  'New mail stays in this mailbox.': [
    'ایمیل‌های تازه در این صندوق می‌مانند.',
    'Yeni e-postalar bu posta kutusunda kalır.',
  ],
})
