import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Original version': ['نسخهٔ اصلی', 'Asıl sürüm'],
  'Accepting party': ['طرف پذیرنده', 'Kabul eden taraf'],
  'Your original quotation': ['پیش‌فاکتور اصلی شما', 'Asıl teklifiniz'],
  'Valid through': ['معتبر تا', 'Son geçerlilik günü'],
  'Accepted quotations': ['پیش‌فاکتورهای پذیرفته‌شده', 'Kabul edilen teklifler'],
  'This original quotation version was accepted once.': [
    'این نسخهٔ اصلی پیش‌فاکتور یک بار پذیرفته شد.',
    'Bu asıl teklif sürümü bir kez kabul edildi.',
  ],
  'A later quotation has taken its place: {0}': [
    'پیش‌فاکتور تازه‌تری جای آن را گرفته است: {0}',
    'Daha sonraki bir teklif bunun yerine geçti: {0}',
  ],
  'Open the original quotation link from the sender to review it.': [
    'برای بازبینی، پیوند اصلی پیش‌فاکتور را که فرستنده داده باز کنید.',
    'İncelemek için gönderenin verdiği asıl teklif bağlantısını açın.',
  ],
  'Download original quotation PDF': ['بارگیری PDF اصلی پیش‌فاکتور', 'Asıl teklif PDF’ini indir'],
  'I reviewed the exact original terms and PDF and accept as this named party.': [
    'شرایط اصلی و PDF را دقیق بازبینی کردم و به نام همین طرف می‌پذیرم.',
    'Asıl koşulları ve PDF’i aynen inceledim ve adı geçen taraf olarak kabul ediyorum.',
  ],
  'Check your saved acceptance request before trying again.': [
    'پیش از تلاش دوباره، درخواست پذیرش ذخیره‌شده را بررسی کنید.',
    'Yeniden denemeden önce kayıtlı kabul talebinizi denetleyin.',
  ],
  'Accept original quotation': ['پذیرش پیش‌فاکتور اصلی', 'Asıl teklifi kabul et'],
  'This records your acceptance as the named party; it is not a digital signature.': [
    'این پذیرش شما را به نام همین طرف ثبت می‌کند و امضای دیجیتال نیست.',
    'Bu, adı geçen taraf olarak kabulünüzü kaydeder; dijital imza değildir.',
  ],

  'Secure customer quotation acceptance': ['پذیرش امن پیش‌فاکتور توسط مشتری', 'Güvenli müşteri teklif kabulü'],
  'Review the issued version, original PDF, customer account and accepting party. Acceptance is recorded on the original quotation.':
    [
      'نسخهٔ صادرشده، PDF اصلی، حساب مشتری و طرف پذیرنده را بازبینی کنید. پذیرش روی پیش‌فاکتور اصلی ثبت می‌شود.',
      'Kesinleşen sürümü, asıl PDF’i, müşteri hesabını ve kabul eden tarafı inceleyin. Kabul, asıl teklife kaydedilir.',
    ],
  'Review acceptance link': ['بازبینی پیوند پذیرش', 'Kabul bağlantısını incele'],
  'Original issued-version PDF': ['PDF اصلی نسخهٔ صادرشده', 'Kesinleşen sürümün asıl PDF’i'],
  'Choose original PDF': ['انتخاب PDF اصلی', 'Asıl PDF’i seçin'],
  'Joined customer account': ['حساب پیوستهٔ مشتری', 'Katılmış müşteri hesabı'],
  'Choose account': ['انتخاب حساب', 'Hesap seçin'],
  'Accepting party name': ['نام طرف پذیرنده', 'Kabul eden tarafın adı'],
  'Approved quotation.pdf': ['پیش‌فاکتور.pdf', 'Teklif.pdf'],
  'Customer-facing PDF filename': ['نام PDF برای مشتری', 'Müşterinin göreceği PDF adı'],
  'Link lifetime': ['مدت اعتبار پیوند', 'Bağlantının geçerlilik süresi'],
  '1 day': ['۱ روز', '1 gün'],
  '3 days': ['۳ روز', '3 gün'],
  '7 days': ['۷ روز', '7 gün'],
  'Review original quotation': ['بازبینی پیش‌فاکتور اصلی', 'Asıl teklifi incele'],
  'I reviewed this complete version, original PDF, account and accepting party.': [
    'این نسخهٔ کامل، PDF اصلی، حساب و طرف پذیرنده را بازبینی کردم.',
    'Bu sürümün tamamını, asıl PDF’i, hesabı ve kabul eden tarafı inceledim.',
  ],
  'Create acceptance link': ['ساخت پیوند پذیرش', 'Kabul bağlantısı oluştur'],
  'First save the issued version as a PDF in a task, under “Quotation PDF”.': [
    'ابتدا نسخهٔ صادرشده را در بخش «PDF پیش‌فاکتور» به‌صورت PDF در یک تسک ذخیره کنید.',
    'Önce kesinleşen sürümü “Teklif PDF’i” bölümünden bir göreve PDF olarak kaydedin.',
  ],
  'First approve a version in Quotation templates.': [
    'ابتدا یک نسخه قالب را در قالب‌های پیش‌فاکتور تأیید کنید.',
    'Önce Teklif şablonlarında bir sürümü onaylayın.',
  ],
  'First somebody who sets up the CRM has to approve a quotation template.': [
    'ابتدا کسی که CRM را تنظیم می‌کند باید یک قالب پیش‌فاکتور را تأیید کند.',
    'Önce CRM’i ayarlayan birinin bir teklif şablonunu onaylaması gerekir.',
  ],
  'First connect a task to this quotation, which will hold its PDF.': [
    'ابتدا تسکی را به این پیش‌فاکتور وصل کنید که PDF آن را نگه می‌دارد.',
    'Önce bu teklife, PDF’ini tutacak bir görev bağlayın.',
  ],
  'Quotation templates': ['قالب‌های پیش‌فاکتور', 'Teklif şablonları'],
  'Create follow-up task': ['ایجاد تسک پیگیری', 'Takip görevi oluştur'],
  'This link is available once. No message was sent automatically.': [
    'این پیوند فقط یک بار در دسترس است. پیامی خودکار فرستاده نشد.',
    'Bu bağlantı yalnızca bir kez görünür. Otomatik ileti gönderilmedi.',
  ],
  'Open quotation link': ['باز کردن پیوند پیش‌فاکتور', 'Teklif bağlantısını aç'],
  'Copy acceptance link': ['کپی پیوند پذیرش', 'Kabul bağlantısını kopyala'],
  'A lost secret cannot be recovered. Check its original receipt, revoke the prior link and review a replacement.': [
    'پیوند گم‌شده به دست نمی‌آید. پیوند پیشین را لغو کنید و پیوند تازه‌ای بسازید.',
    'Kaybolan bağlantı kurtarılamaz. Önceki bağlantıyı iptal edip yenisini oluşturun.',
  ],
  'Version {0}': ['نسخهٔ {0}', '{0}. sürüm'],
  Revoked: ['لغوشده', 'İptal edildi'],
  Expires: ['انقضا', 'Süre sonu'],
  'Awaiting acceptance': ['در انتظار پذیرش', 'Kabul bekleniyor'],
  Ended: ['پایان‌یافته', 'Sona erdi'],
  'The customer can no longer accept the quotation with this link.': [
    'مشتری دیگر نمی‌تواند با این پیوند پیش‌فاکتور را بپذیرد.',
    'Müşteri bu bağlantıyla teklifi artık kabul edemez.',
  ],
  'Revoke acceptance link': ['لغو پیوند پذیرش', 'Kabul bağlantısını iptal et'],
})
