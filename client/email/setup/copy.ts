import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Reading and writing': ['خواندن و نوشتن', 'Okuma ve yazma'],
  'Mailbox connections': ['اتصال‌های صندوق', 'Posta kutusu bağlantıları'],
  'Connect mailbox': ['اتصال صندوق', 'Posta kutusu bağla'],
  'Configure mailbox': ['پیکربندی صندوق', 'Posta kutusunu yapılandır'],
  'Connect your first mailbox': ['نخستین صندوق خود را وصل کنید', 'İlk posta kutunuzu bağlayın'],
  'Use the email account and server settings supplied by your provider. Ririda checks the connection after saving your credentials.':
    [
      'از حساب ایمیل و تنظیمات سروری که ارائه‌دهنده داده است استفاده کنید. ریریدا پس از ذخیرهٔ اطلاعات ورود، اتصال را بررسی می‌کند.',
      'Sağlayıcınızın verdiği e-posta hesabını ve sunucu ayarlarını kullanın. Ririda, bilgilerinizi kaydettikten sonra bağlantıyı denetler.',
    ],
  'Connection access is not enabled': ['اجازهٔ اتصال فعال نیست', 'Bağlantı izni açık değil'],
  'Ask your workspace administrator to enable connecting your own mailbox or managing shared connections.': [
    'از مدیر ورکاسپیس بخواهید اتصال صندوق شخصی یا مدیریت اتصال‌های مشترک را فعال کند.',
    'Çalışma alanı yöneticinizden kendi posta kutunuzu bağlamayı veya ortak bağlantıları yönetmeyi açmasını isteyin.',
  ],

  'Mailbox setup progress': ['پیشرفت راه‌اندازی صندوق', 'Posta kutusu kurulum ilerlemesi'],
  'Server connection': ['اتصال سرور', 'Sunucu bağlantısı'],
  'SMTP and IMAP checked': ['SMTP و IMAP بررسی شد', 'SMTP ve IMAP denetlendi'],
  'Check the saved server details': ['اطلاعات ذخیره‌شدهٔ سرور را بررسی کنید', 'Kayıtlı sunucu bilgilerini denetleyin'],
  'Checking the saved mailbox’s SMTP and IMAP connection…': [
    'اتصال SMTP و IMAP صندوق ذخیره‌شده بررسی می‌شود…',
    'Kayıtlı posta kutusunun SMTP ve IMAP bağlantısı denetleniyor…',
  ],
  'Receiving folders': ['پوشه‌های دریافت', 'Alınan klasörler'],
  'Folders and history are configured': ['پوشه‌ها و تاریخچه تنظیم شده‌اند', 'Klasörler ve geçmiş ayarlandı'],
  'Choose folders and a history start': [
    'پوشه‌ها و آغاز تاریخچه را انتخاب کنید',
    'Klasörleri ve geçmişin başlangıcını seçin',
  ],
  'Sending address': ['نشانی ارسال', 'Gönderen adresi'],
  'Primary sender verification required': ['تأیید فرستندهٔ اصلی لازم است', 'Birincil gönderen doğrulaması gerekli'],
  'Connection checked': ['اتصال بررسی شد', 'Bağlantı denetlendi'],
  Disconnected: ['قطع شده', 'Bağlı değil'],
  'Received mail is safe.': ['ایمیل‌های دریافت‌شده امن‌اند.', 'Alınan postalar güvende.'],

  'Automatic replies and forwarding': ['پاسخ خودکار و هدایت', 'Otomatik yanıtlar ve yönlendirme'],
  'Open mailbox': ['باز کردن صندوق', 'Posta kutusunu aç'],
  'Choose folders to receive': ['انتخاب پوشه‌های دریافت', 'Alınacak klasörleri seç'],
  'Nobody uses this mailbox.': ['کسی از این صندوق استفاده نمی‌کند.', 'Bu posta kutusunu kimse kullanmıyor.'],
  'It goes on receiving emails that nobody can read. Choose who uses it.': [
    'همچنان ایمیل‌هایی می‌گیرد که کسی نمی‌تواند بخواند. انتخاب کنید چه کسی از آن استفاده کند.',
    'Kimsenin okuyamadığı e-postalar almaya devam ediyor. Kimin kullanacağını seçin.',
  ],
  'Receiving is paused': ['دریافت متوقف است', 'Alma duraklatıldı'],
  'New mail comes in again once somebody resumes it.': [
    'ایمیل تازه وقتی دوباره می‌رسد که کسی دریافت را از سر بگیرد.',
    'Biri almayı sürdürünce yeni postalar yeniden gelir.',
  ],
  'Automatic receive settings': ['تنظیمات دریافت خودکار', 'Otomatik alma ayarları'],
  'Check connection': ['بررسی اتصال', 'Bağlantıyı denetle'],
  'Verify sender': ['تأیید فرستنده', 'Göndereni doğrula'],
  Configure: ['پیکربندی', 'Ayarla'],
  Reconnect: ['اتصال دوباره', 'Yeniden bağla'],
  Disconnect: ['قطع اتصال', 'Bağlantıyı kes'],
  'Disconnect mailbox': ['قطع اتصال صندوق', 'Posta kutusunun bağlantısını kes'],
  'Stored credentials are removed. Existing original messages and grants remain. Reconnection needs new credentials.': [
    'اطلاعات ورود ذخیره‌شده پاک می‌شود. ایمیل‌ها و دسترسی‌های موجود می‌مانند. اتصال دوباره به اطلاعات ورود تازه نیاز دارد.',
    'Kayıtlı giriş bilgileri silinir. Var olan postalar ve izinler kalır. Yeniden bağlanmak için yeni bilgiler gerekir.',
  ],
  'Keep connection': ['نگه داشتن اتصال', 'Bağlantıyı koru'],

  'Credentials are encrypted for this workspace. Closing clears entered credentials.': [
    'اطلاعات ورود برای این ورکاسپیس رمزگذاری می‌شود. با بستن، آنچه وارد شده پاک می‌شود.',
    'Giriş bilgileri bu çalışma alanı için şifrelenir. Kapatınca girilen bilgiler silinir.',
  ],
  'Close and clear credentials': ['بستن و پاک کردن اطلاعات ورود', 'Kapat ve bilgileri sil'],
  Account: ['حساب', 'Hesap'],
  Connection: ['اتصال', 'Bağlantı'],
  Review: ['بازبینی', 'Gözden geçirme', 'the last step of a connection'],
  'Save connection': ['ذخیرهٔ اتصال', 'Bağlantıyı kaydet'],
  'Nobody can sign in at {0} here for now. Ask whoever runs this server.': [
    'اکنون اینجا نمی‌توان با {0} وارد شد. از مسئول این سرور بپرسید.',
    'Şu anda burada {0} ile giriş yapılamıyor. Bu sunucuyu yönetene sorun.',
  ],
  'Sender verified until {0}': ['فرستنده تا {0} تأیید شده است', 'Gönderen {0} tarihine kadar doğrulandı'],
  'or any other account': ['یا هر حساب دیگر', 'veya başka bir hesap'],
  '{0} could not be connected': ['{0} متصل نشد', '{0} bağlanamadı'],
  'The mailbox was not connected': ['صندوق وصل نشد', 'Posta kutusu bağlanmadı'],
  'The provider authorization was declined.': ['ارائه‌دهنده مجوز نداد.', 'Sağlayıcı izni reddedildi.'],
  'Account authorized. Check the original connection and sender before sending.': [
    'حساب مجاز شد. پیش از ارسال، اتصال و فرستنده را بررسی کنید.',
    'Hesap yetkilendirildi. Göndermeden önce bağlantıyı ve göndereni denetleyin.',
  ],
  'Settings changed. Close this form and review the current connection.': [
    'تنظیمات تغییر کرده است. این فرم را ببندید و اتصال کنونی را بازبینی کنید.',
    'Ayarlar değişti. Bu formu kapatıp geçerli bağlantıyı gözden geçirin.',
  ],
  'Enter the server details supplied by your email provider. Use an app password if your provider requires one.': [
    'اطلاعات سروری را که ارائه‌دهندهٔ ایمیل داده است وارد کنید. اگر لازم است، از رمز مخصوص برنامه استفاده کنید.',
    'E-posta sağlayıcınızın verdiği sunucu bilgilerini girin. Sağlayıcınız istiyorsa uygulama şifresi kullanın.',
  ],
  'Change servers or password': ['تغییر سرورها یا رمز', 'Sunucuları veya şifreyi değiştir'],
  'Review your connection': ['اتصال خود را بازبینی کنید', 'Bağlantınızı gözden geçirin'],
  'After saving, check the connection, verify your sender address and choose which folders to receive.': [
    'پس از ذخیره، اتصال را بررسی کنید، نشانی فرستنده را تأیید کنید و پوشه‌های دریافت را انتخاب کنید.',
    'Kaydettikten sonra bağlantıyı denetleyin, gönderen adresinizi doğrulayın ve alınacak klasörleri seçin.',
  ],

  'Email address': ['نشانی ایمیل', 'E-posta adresi'],
  'Recipients see it beside the address.': [
    'گیرندگان آن را کنار نشانی می‌بینند.',
    'Alıcılar bunu adresin yanında görür.',
  ],
  'Who uses it': ['چه کسی استفاده می‌کند', 'Kim kullanıyor'],
  'Only me': ['فقط من', 'Yalnızca ben'],
  Shared: ['اشتراکی', 'Paylaşılan'],
  'They read this mailbox and write from it. Nobody else does, not even admins.': [
    'آن‌ها این صندوق را می‌خوانند و از آن می‌نویسند. هیچ‌کس دیگری، حتی مدیران، نمی‌تواند.',
    'Bu posta kutusunu onlar okur ve oradan yazar. Yöneticiler dahil başka kimse okuyamaz.',
  ],
  'User name': ['نام کاربری', 'Kullanıcı adı'],
  'IMAP server': ['سرور IMAP', 'IMAP sunucusu'],
  'SMTP server': ['سرور SMTP', 'SMTP sunucusu'],
  Port: ['درگاه', 'Bağlantı noktası'],
  'Sending needs another name or password': [
    'ارسال نام کاربری یا رمز دیگری می‌خواهد',
    'Göndermek için başka ad veya şifre gerekiyor',
  ],

  'Allowed sending purposes': ['کاربردهای مجاز ارسال', 'İzin verilen gönderme amaçları'],
  'Changing a purpose also applies to queued messages. Security email uses the existing authenticated application service.':
    [
      'تغییر کاربرد برای ایمیل‌های در صف هم اعمال می‌شود. ایمیل‌های امنیتی از سرویس موجود برنامه ارسال می‌شوند.',
      'Amaç değişikliği kuyruktaki postalar için de geçerlidir. Güvenlik postaları uygulamanın var olan hizmetini kullanır.',
    ],
  'Personal and team correspondence': ['مکاتبات شخصی و تیمی', 'Kişisel ve ekip yazışmaları'],
  'Transactional notifications': ['اعلان‌های عملیاتی', 'İşlem bildirimleri'],
  'Security and verification': ['امنیت و تأیید', 'Güvenlik ve doğrulama'],
  'Marketing campaigns': ['کارزارهای بازاریابی', 'Pazarlama kampanyaları'],

  Folders: ['پوشه‌ها', 'Klasörler'],
  'Receive mail since': ['دریافت ایمیل از تاریخ', 'Şu tarihten beri postaları al'],

  'Sending aliases': ['نام‌های مستعار ارسال', 'Gönderen takma adları'],
  'Verified sending aliases': ['نام‌های مستعار تأییدشدهٔ ارسال', 'Doğrulanmış gönderen takma adları'],
  'Review exact aliases approved by the original Google account.': [
    'نام‌های مستعاری را که حساب گوگل اصلی تأیید کرده است بازبینی کنید.',
    'Asıl Google hesabının onayladığı takma adları gözden geçirin.',
  ],
  'Alias approval is separate from connection checks, primary sender verification and actual delivery. Approval lasts seven days; expired or withdrawn aliases need a new review.':
    [
      'تأیید نام مستعار از بررسی اتصال، تأیید فرستندهٔ اصلی و تحویل واقعی جداست. تأیید هفت روز اعتبار دارد؛ نام‌های منقضی یا پس‌گرفته‌شده به بازبینی تازه نیاز دارند.',
      'Takma ad onayı; bağlantı denetiminden, birincil gönderen doğrulamasından ve gerçek teslimden ayrıdır. Onay yedi gün sürer; süresi dolan veya geri çekilen adlar yeniden incelenmelidir.',
    ],
  'Exact account alias': ['نام مستعار دقیق حساب', 'Hesabın takma adı'],
  'Choose an alias': ['یک نام مستعار انتخاب کنید', 'Bir takma ad seçin'],
  'I reviewed this exact account and sending address.': [
    'این حساب و نشانی ارسال را بازبینی کردم.',
    'Bu hesabı ve gönderen adresini gözden geçirdim.',
  ],
  'Approve sending alias': ['تأیید نام مستعار ارسال', 'Gönderen takma adını onayla'],
  'This account has no other address that can be approved.': [
    'این حساب نشانی دیگری ندارد که بتوان تأیید کرد.',
    'Bu hesabın onaylanabilecek başka adresi yok.',
  ],
  'relay needs qualification': ['سرور واسط نیاز به تأیید دارد', 'aktarım sunucusu onay gerektiriyor'],
  'verification pending': ['در انتظار تأیید', 'doğrulama bekleniyor'],
  'Until {0}': ['تا {0}', '{0} tarihine kadar'],
  Expired: ['منقضی', 'Süresi doldu'],
  'The alias was not withdrawn': ['نام مستعار پس گرفته نشد', 'Takma ad geri çekilmedi'],
  'Withdraw this original alias? Queued emails using it will stop.': [
    'این نام مستعار پس گرفته شود؟ ایمیل‌های در صف که از آن استفاده می‌کنند متوقف می‌شوند.',
    'Bu takma ad geri çekilsin mi? Onu kullanan sıradaki e-postalar durur.',
  ],
  'Confirm withdrawal': ['تأیید پس گرفتن', 'Geri çekmeyi onayla'],
  'Keep alias': ['نگه داشتن نام مستعار', 'Takma adı koru'],
  'Withdraw alias': ['پس گرفتن نام مستعار', 'Takma adı geri çek'],

  'Verify email sender': ['تأیید فرستندهٔ ایمیل', 'E-posta gönderenini doğrula'],
  'Verify this mailbox’s primary sender. Account email and notification settings are unchanged.': [
    'فرستندهٔ اصلی این صندوق را تأیید کنید. ایمیل حساب و تنظیمات اعلان تغییری نمی‌کند.',
    'Bu posta kutusunun birincil gönderenini doğrulayın. Hesap e-postası ve bildirim ayarları değişmez.',
  ],
  'Request verification code': ['درخواست کد تأیید', 'Doğrulama kodu iste'],
  'A code goes only to this mailbox address through Ririda’s verification email service. Checking the original request never sends it again.':
    [
      'کد فقط از طریق سرویس تأیید ریریدا به نشانی همین صندوق فرستاده می‌شود. بررسی درخواست اصلی آن را دوباره نمی‌فرستد.',
      'Kod, Ririda’nın doğrulama hizmetiyle yalnızca bu posta kutusunun adresine gider. İlk isteği denetlemek onu yeniden göndermez.',
    ],
  'The previous verification code expired or has no attempts left. Request a new code to continue.': [
    'کد تأیید پیشین منقضی شده یا فرصتی برایش نمانده است. برای ادامه کد تازه بخواهید.',
    'Önceki doğrulama kodunun süresi doldu veya deneme hakkı kalmadı. Devam etmek için yeni kod isteyin.',
  ],
  'The mail service accepted the request. Verify ownership with the code in your mailbox.': [
    'سرویس ایمیل درخواست را پذیرفت. با کدی که در صندوقتان است مالکیت را تأیید کنید.',
    'Posta hizmeti isteği kabul etti. Posta kutunuzdaki kodla sahipliği doğrulayın.',
  ],
  'Submission is unconfirmed. If the code arrived, enter it. The request is not sent again.': [
    'ارسال تأیید نشده است. اگر کد رسیده، آن را وارد کنید. درخواست دوباره فرستاده نمی‌شود.',
    'Gönderim doğrulanmadı. Kod geldiyse girin. İstek yeniden gönderilmez.',
  ],
  'Mailbox verification code': ['کد تأیید صندوق', 'Posta kutusu doğrulama kodu'],
  'Code expires at:': ['انقضای کد:', 'Kodun bitiş zamanı:'],
  'Attempts left:': ['فرصت‌های باقی‌مانده:', 'Kalan deneme:'],
  'Verify sender address': ['تأیید نشانی فرستنده', 'Gönderen adresini doğrula'],
  'Code did not arrive; request another': ['کد نرسید؛ کد دیگری بخواهید', 'Kod gelmedi; başka bir kod iste'],
  'Close and clear code': ['بستن و پاک کردن کد', 'Kapat ve kodu sil'],
  'This is not the code. Please look at the newest email.': [
    'این کد درست نیست. لطفاً جدیدترین ایمیل را ببینید.',
    'Kod bu değil. Lütfen en yeni e-postaya bakın.',
  ],
  'Sender address verified.': ['نشانی فرستنده تأیید شد.', 'Gönderen adresi doğrulandı.'],
})
