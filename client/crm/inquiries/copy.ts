import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Platform inquiry routing': ['هدایت درخواست‌های پلتفرم', 'Platform taleplerini yönlendirme'],
  'Review the submitted original and assign it to an internal CRM manager. The manager reviews the customer and creates the CRM destination.':
    [
      'متن اصلی را بررسی کنید و به یک مدیر داخلی مشتریان بسپارید. مدیر، مشتری را بررسی می‌کند و مقصد را در مدیریت مشتریان می‌سازد.',
      'Gönderilen özgün metni inceleyip dahili bir CRM yöneticisine atayın. Yönetici müşteriyi inceler ve CRM’deki hedefi oluşturur.',
    ],
  'Original inquiry assignment recovery': ['بازیابی تخصیص اصلی', 'Özgün atamayı kurtarma'],
  'Checking a receipt does not resend data. Cancellation stops an uncommitted request.': [
    'بررسی رسید، اطلاعات را دوباره ارسال نمی‌کند. لغو فقط درخواست ثبت‌نشده را متوقف می‌کند.',
    'Kontrol etmek verileri yeniden göndermez. İptal yalnızca kaydedilmemiş isteği durdurur.',
  ],
  'What the list shows': ['فهرست چه را نشان می‌دهد', 'Listede ne gösteriliyor'],
  'Passed on': ['سپرده‌شده', 'Aktarılan'],
  'Nothing waits with anybody.': ['چیزی نزد کسی در انتظار نیست.', 'Kimsede bekleyen bir şey yok.'],
  'Search inquiries': ['جستجوی درخواست‌ها', 'Taleplerde ara'],
  'No unassigned platform inquiries.': ['درخواست تخصیص‌نیافته‌ای نیست.', 'Atanmamış platform talebi yok.'],
  'Nobody has written yet.': ['هنوز کسی چیزی ننوشته است.', 'Henüz kimse yazmadı.'],
  'Original platform inquiry': ['درخواست اصلی پلتفرم', 'Özgün platform talebi'],
  Received: ['دریافت', 'Alındı'],
  'Assigned to': ['مسئول', 'Atanan kişi'],
  'Became a lead or ticket': ['سرنخ یا درخواست پشتیبانی شد', 'Aday veya destek talebi oldu'],
  'A workspace that is gone': ['ورکاسپیسی که دیگر نیست', 'Artık olmayan bir çalışma alanı'],
  'Team size': ['اندازهٔ تیم', 'Ekip büyüklüğü'],
  'Current original workspace assignment': ['تخصیص کنونی ورکاسپیس', 'Geçerli çalışma alanı ataması'],
  'It became a lead or ticket there, and can no longer be taken back.': [
    'آنجا سرنخ یا درخواست پشتیبانی شده است و دیگر نمی‌توان آن را پس گرفت.',
    'Orada aday veya destek talebi oldu; artık geri alınamaz.',
  ],
  'Original workspace destination': ['ورکاسپیس مقصد', 'Hedef çalışma alanı'],
  'Choose an existing workspace': ['یک ورکاسپیس موجود را انتخاب کنید', 'Var olan bir çalışma alanı seçin'],
  'Search workspaces': ['جستجوی ورکاسپیس‌ها', 'Çalışma alanlarında ara'],
  'No workspace has this name.': ['ورکاسپیسی با این نام نیست.', 'Bu adda bir çalışma alanı yok.'],
  'Original internal CRM manager': ['مدیر داخلی مشتریان', 'Dahili CRM yöneticisi'],
  'Choose a current manager': ['یک مدیر کنونی را انتخاب کنید', 'Geçerli bir yönetici seçin'],
  'Nobody there manages the CRM.': ['آنجا کسی مدیریت مشتریان را اداره نمی‌کند.', 'Orada CRM’i yöneten kimse yok.'],
  'Whoever has it no longer manages the CRM there. Choose somebody else.': [
    'کسی که آن را دارد دیگر مدیریت مشتریان آنجا را اداره نمی‌کند. کس دیگری را انتخاب کنید.',
    'Talebi alan kişi artık oradaki CRM’i yönetmiyor. Başka birini seçin.',
  ],
  'I reviewed this original inquiry, workspace, and internal recipient.': [
    'این درخواست اصلی، ورکاسپیس و گیرندهٔ داخلی را بررسی کردم.',
    'Bu özgün talebi, çalışma alanını ve dahili alıcıyı inceledim.',
  ],
  'Assign original inquiry': ['تخصیص درخواست اصلی', 'Özgün talebi ata'],
  'Inquiry passed on': ['درخواست سپرده شد', 'Talep devredildi'],
  'Revoke original assignment': ['لغو تخصیص اصلی', 'Özgün atamayı geri al'],

  'Reviewed platform inquiries': ['درخواست‌های بررسی‌شدهٔ پلتفرم', 'İncelenmiş platform talepleri'],
  'Choose the existing inquiry and its original customer. This creates one lead or ticket with the original source reference.':
    [
      'درخواست موجود و مشتری اصلی آن را انتخاب کنید. یک سرنخ یا درخواست پشتیبانی با ارجاع به منبع اصلی ساخته می‌شود.',
      'Var olan talebi ve özgün müşterisini seçin. Özgün kaynağa atıfla bir aday veya destek talebi oluşturulur.',
    ],
  'The inquiry that you have followed no longer waits for you.': [
    'درخواستی که دنبال کردید دیگر در انتظار شما نیست.',
    'Açtığınız talep artık sizi beklemiyor.',
  ],
  'What visitors of the website write stands here once somebody has passed it on to you.': [
    'نوشته‌های بازدیدکنندگان وب‌سایت، پس از سپردن به شما، اینجا می‌آید.',
    'Web sitesi ziyaretçilerinin yazdıkları size devredilince burada görünür.',
  ],
  'Web inquiries are for those who manage the CRM.': [
    'درخواست‌های وب برای کسانی است که مدیریت مشتریان را اداره می‌کنند.',
    'Web talepleri CRM’i yönetenler içindir.',
  ],
  'Web inquiries': ['درخواست‌های وب', 'Web talepleri'],
  'Make a lead or ticket': ['ساخت سرنخ یا درخواست پشتیبانی', 'Aday veya destek talebi oluştur'],
  'Original inquiry': ['درخواست اصلی', 'Özgün talep'],
  Website: ['وب‌سایت', 'Web sitesi'],
  Destination: ['مقصد', 'Hedef'],
  Queue: ['صف', 'Kuyruk'],
  'Record title': ['عنوان پرونده', 'Kayıt başlığı'],
  'I reviewed the original inquiry, existing customer, and destination.': [
    'درخواست اصلی، مشتری موجود و مقصد را بررسی کردم.',
    'Özgün talebi, var olan müşteriyi ve hedefi inceledim.',
  ],
  'Create original CRM destination': ['ساخت مقصد در مدیریت مشتریان', 'CRM’deki hedefi oluştur'],
})
