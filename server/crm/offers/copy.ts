import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'This version cannot be sent any more. Choose a PDF that was stored since it was issued.': [
    'این نسخه را دیگر نمی‌توان فرستاد. یک PDF انتخاب کنید که پس از صدور ذخیره شده باشد.',
    'Bu sürüm artık gönderilemez. Kesinleştikten sonra saklanan bir PDF seçin.',
  ],
  'This account has no access to the customer’s page any more.': [
    'این حساب دیگر به صفحهٔ مشتری دسترسی ندارد.',
    'Bu hesabın artık müşteri sayfasına erişimi yok.',
  ],
  'Write the name of the accepting party as it stands there.': [
    'نام طرف پذیرنده را همان‌طور که آمده بنویسید.',
    'Kabul eden tarafın adını orada yazdığı gibi yazın.',
  ],
  Quotation: ['پیش‌فاکتور', 'Teklif'],
  'The customer has accepted this: {0}': ['مشتری این را پذیرفت: {0}', 'Müşteri bunu kabul etti: {0}'],
  'The customer has not used the link to this: {0}': [
    'مشتری از پیوند این استفاده نکرد: {0}',
    'Müşteri bunun bağlantısını kullanmadı: {0}',
  ],
})
