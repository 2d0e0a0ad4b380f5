/*
 * Holds the Persian and Turkish wording of what payments say to people, under the English sentence
 * as the key. errors.ts imports this for its effect and hands the same sentences to its refusals,
 * so a sentence that is reworded has to change in both places, down to the full stop. The last two
 * entries belong to no refusal there: they tell that the gateway no longer lets the workspace in,
 * and what follows from that.
 */
import { defineCopy } from '#server/core/text/defineCopy.ts'

/**
 * In each pair Persian comes first and Turkish second; nothing but the position tells them apart,
 * so a swapped pair would go unnoticed here. Several Turkish texts name Zarinpal where the English
 * and the Persian only speak of the gateway, so they would need new words if another gateway were
 * used.
 */
export const textIn = defineCopy({
  'Nothing can be paid online for this invoice: only whole amounts in toman or rials.': [
    'برای این فاکتور پرداخت آنلاین ممکن نیست: فقط مبلغ کامل به تومان یا ریال.',
    'Bu fatura internetten ödenemez: yalnızca kuruşsuz toman veya riyal tutarlar ödenebilir.',
  ],
  'A payment for this invoice is open already.': [
    'برای این فاکتور پرداختی باز است.',
    'Bu fatura için açık bir ödeme zaten var.',
  ],
  'This invoice has been paid online. Accounting has to show that payment before more can be asked for.': [
    'این فاکتور آنلاین پرداخت شده است. تا این پرداخت در حسابداری ثبت نشود، نمی‌توان دوباره پرداخت خواست.',
    'Bu fatura internetten ödendi. Yeniden istemeden önce ödemenin muhasebeye işlenmesini bekleyin.',
  ],
  'More was invoiced than the customer has agreed to. Nobody is asked to pay until accounting has corrected that.': [
    'بیش از آنچه مشتری پذیرفته فاکتور شده است. تا حسابداری آن را اصلاح نکند، از کسی پرداخت خواسته نمی‌شود.',
    'Müşterinin kabul ettiğinden fazla fatura kesilmiş. Muhasebe düzeltene kadar ödeme istenemez.',
  ],
  'Enter the merchant identifier of your account.': [
    'شناسهٔ پذیرنده (merchant) حساب خود را وارد کنید.',
    'Zarinpal hesabınızın üye işyeri numarasını girin.',
  ],
  'Refunds need both an access token and a terminal.': [
    'برای بازپرداخت، هم توکن و هم ترمینال لازم است.',
    'İade için hem iade anahtarı hem de terminal numarası gerekir.',
  ],
  'The gateway does not take this access token and terminal.': [
    'درگاه این توکن و ترمینال را نمی‌پذیرد.',
    'Zarinpal bu anahtarı ve terminal numarasını kabul etmiyor.',
  ],
  'Payments are off at the moment.': ['پرداخت آنلاین اکنون خاموش است.', 'Ödemeler şu anda kapalı.'],
  'This can not be paid any more.': ['این را دیگر نمی‌توان پرداخت کرد.', 'Bu artık ödenemez.'],
  'The amount has changed meanwhile. Please look at it before you pay.': [
    'مبلغ در این میان تغییر کرده است. لطفاً پیش از پرداخت آن را ببینید.',
    'Tutar bu arada değişti. Lütfen ödemeden önce kontrol edin.',
  ],
  'The gateway does not take this payment.': ['درگاه این پرداخت را نمی‌پذیرد.', 'Zarinpal bu ödemeyi kabul etmiyor.'],
  'That was tried very often. Please wait some minutes.': [
    'این کار بارها امتحان شد. لطفاً چند دقیقه صبر کنید.',
    'Çok sık denendi. Lütfen birkaç dakika bekleyin.',
  ],
  'The payment gateway does not let us in any more': [
    'درگاه پرداخت دیگر به ما اجازهٔ ورود نمی‌دهد',
    'Zarinpal hesabına girilemiyor',
  ],
  'Nobody can pay online until somebody enters the merchant again.': [
    'تا کسی اطلاعات حساب را دوباره وارد نکند، پرداخت آنلاین ممکن نیست.',
    'Bilgileri yeniden girilene kadar kimse internetten ödeyemez.',
  ],
})
