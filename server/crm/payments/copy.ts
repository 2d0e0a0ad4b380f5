import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Nothing can be paid online for this invoice: only whole amounts in toman or rials.': [
    'برای این فاکتور پرداخت آنلاین ممکن نیست: فقط مبلغ کامل به تومان یا ریال.',
    'Bu fatura çevrim içi ödenemez: yalnızca toman veya riyal olarak tam tutarlar.',
  ],
  'A payment for this invoice is open already.': [
    'برای این فاکتور پرداختی باز است.',
    'Bu fatura için açık bir ödeme zaten var.',
  ],
  'This invoice has been paid online. Accounting has to show that payment before more can be asked for.': [
    'این فاکتور آنلاین پرداخت شده است. پیش از درخواست دوباره، این پرداخت باید در حسابداری دیده شود.',
    'Bu fatura çevrim içi ödendi. Daha fazlası istenmeden önce bu ödeme muhasebede görünmeli.',
  ],
  'More was invoiced than the customer agrees to now. Nobody is asked to pay until accounting has corrected that.': [
    'بیش از آنچه مشتری اکنون پذیرفته فاکتور شده است. تا حسابداری آن را اصلاح نکند، از کسی پرداخت خواسته نمی‌شود.',
    'Müşterinin şu an kabul ettiğinden fazlası faturalandı. Muhasebe bunu düzeltene kadar kimseden ödeme istenmez.',
  ],
  'Enter the merchant identifier of your account.': [
    'شناسهٔ پذیرندهٔ حساب خود را وارد کنید.',
    'Hesabınızın üye işyeri kimliğini girin.',
  ],
  'Refunds need both an access token and a terminal.': [
    'بازپرداخت هم به توکن دسترسی و هم به ترمینال نیاز دارد.',
    'İadeler için hem erişim belirteci hem de terminal gerekir.',
  ],
  'The gateway does not take this access token and terminal.': [
    'درگاه این توکن دسترسی و ترمینال را نمی‌پذیرد.',
    'Ödeme sağlayıcısı bu erişim belirtecini ve terminali kabul etmiyor.',
  ],
  'Payments are off at the moment.': ['پرداخت اکنون خاموش است.', 'Ödemeler şu anda kapalı.'],
  'This can not be paid any more.': ['این دیگر قابل پرداخت نیست.', 'Bu artık ödenemez.'],
  'The gateway does not take this payment.': [
    'درگاه این پرداخت را نمی‌پذیرد.',
    'Ödeme sağlayıcısı bu ödemeyi kabul etmiyor.',
  ],
  'That was tried very often. Please wait some minutes.': [
    'این کار بارها امتحان شد. لطفاً چند دقیقه صبر کنید.',
    'Bu çok sık denendi. Lütfen birkaç dakika bekleyin.',
  ],
  'The payment gateway does not let us in any more': [
    'درگاه پرداخت دیگر به ما اجازهٔ ورود نمی‌دهد',
    'Ödeme sağlayıcısı bizi artık içeri almıyor',
  ],
  'Nobody can pay online until somebody enters the merchant again.': [
    'تا وقتی کسی پذیرنده را دوباره وارد نکند، پرداخت آنلاین ممکن نیست.',
    'Biri üye işyerini yeniden girene kadar kimse çevrim içi ödeyemez.',
  ],
})
