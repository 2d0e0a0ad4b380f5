import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'This version cannot be sent any more. Choose a PDF that was stored since it was issued.': [
    'این نسخه را دیگر نمی‌توان فرستاد. یک PDF انتخاب کنید که پس از صدور ذخیره شده باشد.',
    'Bu PDF artık gönderilemez. Teklif kesinleştikten sonra kaydedilmiş bir PDF seçin.',
  ],
  'This account has no access to the customer’s page any more.': [
    'این حساب دیگر به پورتال مشتری دسترسی ندارد.',
    'Bu hesap artık müşterinin sayfasını açamıyor.',
  ],
  'Write the name of the accepting party as it stands there.': [
    'نام پذیرنده را همان‌طور که آمده بنویسید.',
    'Adı, teklifte yazdığı gibi yazın.',
  ],
  Quotation: ['پیش‌فاکتور', 'Teklif'],
  'The customer has accepted this: {0}': ['مشتری این را پذیرفت: {0}', 'Müşteri bunu kabul etti: {0}'],
  'The customer has not used the link to this: {0}': [
    'مشتری از پیوند این استفاده نکرد: {0}',
    'Müşteri onay bağlantısını kullanmadı: {0}',
  ],
})
