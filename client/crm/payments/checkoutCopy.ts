/*
 * Holds the words of the public payment page in Persian and Turkish, in that order, under their
 * English text. It is a table of its own, apart from the one the staff screens use, and
 * `CrmCheckout` takes its `useText` from here. Most of the sentences belong to one state of a
 * payment: failed, being checked, paid, switched off, given back or ended.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

/**
 * A key must match the page to the letter, and that includes the curly apostrophe in 'The payment
 * didn’t go through'. What fills `{0}` depends on the sentence: the name of the workspace, the
 * label of an invoice or a sum in toman. The sentence about money that comes back by itself serves
 * two states, failed and ended, so its wording has to fit both.
 */
export const { useText } = defineCopy({
  'Go to payment': ['رفتن به درگاه پرداخت', 'Ödemeye geç'],
  'You pay at Zarinpal. {0} never sees your card.': [
    'در زرین‌پال می‌پردازید. {0} کارت شما را نمی‌بیند.',
    'Zarinpal’da ödersiniz. {0} kartınızı görmez.',
  ],
  'The payment didn’t go through': ['پرداخت انجام نشد', 'Ödeme tamamlanmadı'],
  'If your bank shows it, the money comes back by itself.': [
    'اگر از حسابتان کم شده، پول خودش برمی‌گردد.',
    'Bankanızda görünüyorsa para kendiliğinden döner.',
  ],
  'Pay again': ['دوباره پرداخت کنید', 'Yeniden öde'],
  'Checking your payment…': ['در حال بررسی پرداخت شما…', 'Ödemeniz kontrol ediliyor…'],
  'This takes a few seconds. You may close the page: we will know all the same.': [
    'چند ثانیه طول می‌کشد. می‌توانید صفحه را ببندید؛ ما باز هم خبردار می‌شویم.',
    'Birkaç saniye sürer. Sayfayı kapatabilirsiniz, ödemeniz kaybolmaz.',
  ],
  'Thank you, it is paid': ['سپاس، پرداخت شد', 'Teşekkürler, ödendi'],
  'Paid on': ['تاریخ پرداخت', 'Ödeme tarihi'],
  Reference: ['شمارهٔ پیگیری', 'Referans'],
  'Online payment is off': ['پرداخت آنلاین خاموش است', 'İnternetten ödeme kapalı'],
  'Your answers have arrived. You can pay here once it is on again.': [
    'پاسخ‌های شما رسیده است. وقتی دوباره روشن شود، همین‌جا می‌توانید بپردازید.',
    'Yanıtlarınız ulaştı. Yeniden açıldığında buradan ödeyebilirsiniz.',
  ],
  'You can pay here once it is on again.': [
    'وقتی دوباره روشن شود، همین‌جا می‌توانید بپردازید.',
    'Yeniden açıldığında buradan ödeyebilirsiniz.',
  ],
  'The money goes back to you': ['پول به شما برمی‌گردد', 'Para size geri dönüyor'],
  'When it arrives is up to your bank.': ['زمان رسیدنش با بانک شماست.', 'Ne zaman ulaşacağı bankanıza bağlı.'],
  'This can not be paid any more': ['این دیگر قابل پرداخت نیست', 'Bu artık ödenemez'],
  'Ask {0} for a new link if you still owe it.': [
    'اگر هنوز بدهکارید، از {0} پیوند تازه‌ای بخواهید.',
    'Hâlâ borcunuz varsa {0} size yeni bir bağlantı gönderebilir.',
  ],
  'This link does not work': ['این پیوند کار نمی‌کند', 'Bu bağlantı çalışmıyor'],
  'Whoever has sent you the link can tell you more.': [
    'کسی که پیوند را برایتان فرستاده می‌تواند بیشتر بگوید.',
    'Bağlantıyı gönderen kişiye sorun.',
  ],
  'Invoice {0}': ['فاکتور {0}', 'Fatura {0}'],
  '{0} toman': ['{0} تومان', '{0} toman'],
  rials: ['ریال', 'riyal'],
  'Your number:': ['شمارهٔ شما:', 'Numaranız:'],
})
