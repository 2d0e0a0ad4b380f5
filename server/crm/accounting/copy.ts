import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'This connection is deactivated. What is known from it stays, but nothing more comes in.': [
    'این اتصال غیرفعال است. آنچه از آن می‌دانیم می‌ماند، اما چیز تازه‌ای وارد نمی‌شود.',
    'Bu bağlantı devre dışı. Ondan bilinenler kalır, ancak yeni bir şey gelmez.',
  ],
  'Nothing was stored: {0} rows conflict with what this source has said before.': [
    'چیزی ذخیره نشد: {0} ردیف با گفته‌های پیشین این منبع ناسازگار است.',
    'Hiçbir şey kaydedilmedi: {0} satır, bu kaynağın daha önce söyledikleriyle çelişiyor.',
  ],
  'A workspace can bring in {0} rows a day. Please go on tomorrow.': [
    'هر ورکاسپیس در روز {0} ردیف می‌تواند وارد کند. لطفاً فردا ادامه دهید.',
    'Bir çalışma alanı günde {0} satır alabilir. Lütfen yarın devam edin.',
  ],
  'This file can not be read as it is.': ['این فایل به این شکل خوانده نمی‌شود.', 'Bu dosya bu haliyle okunamıyor.'],
  'Row {0}, {1}: {2}': ['ردیف {0}، {1}: {2}', 'Satır {0}, {1}: {2}'],
  'This company is connected already, as “{0}”.': [
    'این شرکت پیش‌تر با نام «{0}» وصل شده است.',
    'Bu şirket zaten “{0}” adıyla bağlı.',
  ],
  'A workspace can have {0} accounting connections.': [
    'هر ورکاسپیس می‌تواند {0} اتصال حسابداری داشته باشد.',
    'Bir çalışma alanının {0} muhasebe bağlantısı olabilir.',
  ],
  'This account belongs to another customer already: “{0}”.': [
    'این حساب پیش‌تر به مشتری دیگری تعلق دارد: «{0}».',
    'Bu hesap zaten başka bir müşteriye ait: “{0}”.',
  ],
  'This is no account of a customer there.': ['این آنجا حساب یک مشتری نیست.', 'Bu, orada bir müşteri hesabı değil.'],
  'This stands in no account of this customer. First say on their page which account is theirs.': [
    'این در هیچ حسابی از این مشتری نیست. نخست در صفحهٔ او بگویید کدام حساب از آنِ اوست.',
    'Bu, müşterinin hiçbir hesabında yok. Önce sayfasında hangi hesabın ona ait olduğunu belirtin.',
  ],
  'A record can have {0} finance references.': [
    'هر پرونده می‌تواند {0} مرجع مالی داشته باشد.',
    'Bir kaydın {0} mali referansı olabilir.',
  ],
  'This connection takes nothing from programs. Its mode has to be “Authenticated system push”.': [
    'این اتصال چیزی از برنامه‌ها نمی‌گیرد. حالت آن باید «ارسال تأییدشدهٔ سامانه» باشد.',
    'Bu bağlantı programlardan bir şey almaz. Modu “Kimliği doğrulanmış sistem gönderimi” olmalıdır.',
  ],
  'First connect this company to Odoo.': ['نخست این شرکت را به Odoo وصل کنید.', 'Önce bu şirketi Odoo’ya bağlayın.'],
  '“{0}” does not let us in any more': ['«{0}» دیگر اجازهٔ ورود نمی‌دهد', '“{0}” artık girişe izin vermiyor'],
  'No invoices are made or read there until somebody enters what opens it.': [
    'تا کسی اطلاعات ورود را وارد نکند، آنجا فاکتوری ساخته یا خوانده نمی‌شود.',
    'Biri erişim bilgilerini girene kadar orada fatura oluşturulmaz veya okunmaz.',
  ],
})
