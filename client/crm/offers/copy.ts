import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Original version': ['نسخه', 'Sürüm'],
  'Accepting party': ['پذیرنده', 'Kabul eden'],
  'Your original quotation': ['پیش‌فاکتور شما', 'Teklifiniz'],
  'Valid through': ['معتبر تا', 'Son geçerlilik günü'],
  'Accepted quotations': ['پیش‌فاکتورهای پذیرفته‌شده', 'Kabul edilen teklifler'],
  'This original quotation version was accepted once.': ['این پیش‌فاکتور پذیرفته شده است.', 'Bu teklif kabul edildi.'],
  'A later quotation has taken its place: {0}': [
    'پیش‌فاکتور تازه‌تری جای آن را گرفته است: {0}',
    'Bunun yerine yeni bir teklif verildi: {0}',
  ],
  'Open the original quotation link from the sender to review it.': [
    'برای دیدن آن، پیوندی را که فرستنده داده است باز کنید.',
    'Teklifi görmek için size gönderilen bağlantıyı açın.',
  ],
  'Download original quotation PDF': ['دانلود PDF پیش‌فاکتور', 'Teklifi PDF olarak indir'],
  'I reviewed the exact original terms and PDF and accept as this named party.': [
    'شرایط و فایل PDF را خواندم و به این نام می‌پذیرم.',
    'Teklifi ve PDF’i okudum, adı yazılı taraf olarak kabul ediyorum.',
  ],
  'Check your saved acceptance request before trying again.': [
    'پیش از تلاش دوباره، ببینید پذیرش شما ثبت شده است یا نه.',
    'Yeniden denemeden önce kabulünüzün kaydedilip kaydedilmediğine bakın.',
  ],
  'Accept original quotation': ['پذیرش پیش‌فاکتور', 'Teklifi kabul et'],
  'This records your acceptance as the named party; it is not a digital signature.': [
    'پذیرش شما با این نام ثبت می‌شود. این امضای دیجیتال نیست.',
    'Teklifi bu adla kabul ettiğiniz kaydedilir. Bu bir dijital imza değildir.',
  ],

  'Secure customer quotation acceptance': ['پذیرش پیش‌فاکتور توسط مشتری', 'Müşteri onayı'],
  'Review the issued version, original PDF, customer account and accepting party. Acceptance is recorded on the original quotation.':
    [
      'نسخه، فایل PDF، مشتری و نام پذیرنده را بررسی کنید. پذیرش در همین پیش‌فاکتور ثبت می‌شود.',
      'Müşteriye, teklifi okuyup kabul edebileceği bir bağlantı gönderin.',
    ],
  'Review acceptance link': ['بررسی پیوند پذیرش', 'Onay bağlantısı hazırla'],
  'Original issued-version PDF': ['فایل PDF پیش‌فاکتور', 'Teklifin PDF’i'],
  'Choose original PDF': ['انتخاب PDF', 'PDF seçin'],
  'Joined customer account': ['حساب مشتری', 'Müşterinin hesabı'],
  'Choose account': ['انتخاب حساب', 'Hesap seçin'],
  'Accepting party name': ['نام پذیرنده', 'Kabul edecek kişi ya da şirketin adı'],
  'Approved quotation.pdf': ['پیش‌فاکتور.pdf', 'Teklif.pdf'],
  'Customer-facing PDF filename': ['نام فایل برای مشتری', 'Müşterinin göreceği dosya adı'],
  'Link lifetime': ['مدت اعتبار پیوند', 'Bağlantı ne kadar geçerli'],
  '1 day': ['۱ روز', '1 gün'],
  '3 days': ['۳ روز', '3 gün'],
  '7 days': ['۷ روز', '7 gün'],
  'Review original quotation': ['بررسی پیش‌فاکتور', 'Teklifi kontrol et'],
  'I reviewed this complete version, original PDF, account and accepting party.': [
    'نسخه، فایل PDF، حساب مشتری و نام پذیرنده را بررسی کردم.',
    'Teklifi, PDF’i, hesabı ve kabul edecek tarafı kontrol ettim.',
  ],
  'Create acceptance link': ['ساخت پیوند پذیرش', 'Onay bağlantısı oluştur'],
  'Issuing a quotation does not send it to the customer.': [
    'پیش‌فاکتور با صدور برای مشتری فرستاده نمی‌شود.',
    'Teklif, kesinleştirilince müşteriye gönderilmez.',
  ],
  'First save the issued version as a PDF in a task, under “Quotation PDF”.': [
    'ابتدا پیش‌فاکتور را در بخش «PDF پیش‌فاکتور» در یک تسک ذخیره کنید.',
    'Önce kesinleşen teklifi, “Teklif PDF’i” bölümünden bir göreve PDF olarak kaydedin.',
  ],
  'The customer can no longer accept this version. Only a new one can be sent.': [
    'مشتری دیگر نمی‌تواند این نسخه را بپذیرد. فقط نسخهٔ جدید را می‌توان فرستاد.',
    'Müşteri bu sürümü artık kabul edemez. Yalnızca yeni bir sürüm gönderilebilir.',
  ],
  'First approve a version in Quotation templates.': [
    'ابتدا یک نسخه قالب را در قالب‌های پیش‌فاکتور تأیید کنید.',
    'Önce Teklif şablonlarında bir sürümü onaylayın.',
  ],
  'First somebody who sets up the CRM has to approve a quotation template.': [
    'ابتدا مدیر بخش مشتریان باید یک قالب پیش‌فاکتور را تأیید کند.',
    'Önce CRM’i yöneten birinin bir teklif şablonunu onaylaması gerekir.',
  ],
  'First connect a task to this quotation, which will hold its PDF.': [
    'ابتدا تسکی را به این پیش‌فاکتور وصل کنید که PDF آن را نگه می‌دارد.',
    'Önce bu teklife bir görev bağlayın. PDF o görevde saklanır.',
  ],
  'Quotation templates': ['قالب‌های پیش‌فاکتور', 'Teklif şablonları'],
  'Create follow-up task': ['ایجاد تسک پیگیری', 'Takip görevi oluştur'],
  'This link is available once. No message was sent automatically.': [
    'این پیوند فقط همین یک بار نشان داده می‌شود. برای کسی فرستاده نشده است.',
    'Bu bağlantı yalnızca şimdi görünür. Müşteriye siz gönderin; kendiliğinden gönderilmedi.',
  ],
  'Open quotation link': ['باز کردن پیوند پیش‌فاکتور', 'Teklif bağlantısını aç'],
  'Copy acceptance link': ['کپی پیوند پذیرش', 'Onay bağlantısını kopyala'],
  'A lost secret cannot be recovered. Check its original receipt, revoke the prior link and review a replacement.': [
    'پیوند گم‌شده را نمی‌توان دوباره دید. آن را لغو کنید و پیوند تازه‌ای بسازید.',
    'Kaybolan bağlantı yeniden gösterilemez. Eskisini iptal edip yenisini oluşturun.',
  ],
  'Version {0}': ['نسخهٔ {0}', '{0}. sürüm'],
  Revoked: ['لغوشده', 'İptal edildi'],
  Expires: ['انقضا', 'Bitiş'],
  'Awaiting acceptance': ['در انتظار پذیرش', 'Onay bekliyor'],
  Ended: ['پایان‌یافته', 'Sona erdi'],
  'No longer an account of this customer': ['دیگر حساب این مشتری نیست', 'Artık bu müşterinin hesabı değil'],
  'The customer can no longer accept the quotation with this link.': [
    'مشتری دیگر نمی‌تواند با این پیوند پیش‌فاکتور را بپذیرد.',
    'Müşteri bu bağlantıyla teklifi artık kabul edemez.',
  ],
  'Revoke acceptance link': ['لغو پیوند پذیرش', 'Onay bağlantısını iptal et'],
})
