import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'The customer of this record has no such number. Add it to the customer first, if it is theirs.': [
    'مشتری این پرونده چنین شماره‌ای ندارد. اگر شمارهٔ اوست، ابتدا آن را به مشتری اضافه کنید.',
    'Bu numara, kaydın müşterisinde yok. Ona aitse önce müşteriye ekleyin.',
  ],
  'This number belongs to “{0}”. Choose them as the customer.': [
    'این شماره از آنِ «{0}» است. او را به‌عنوان مشتری انتخاب کنید.',
    'Bu numara “{0}” müşterisine ait. Müşteri olarak onu seçin.',
  ],
  'This customer is known by another number. Ask a colleague who may change that, or add a contact.': [
    'این مشتری با شمارهٔ دیگری ثبت شده است. از همکاری که می‌تواند آن را تغییر دهد بخواهید، یا مخاطبی اضافه کنید.',
    'Bu müşteride başka bir numara kayıtlı. Değiştirebilen bir iş arkadaşınıza sorun ya da yeni bir kişi ekleyin.',
  ],
  'This number belongs to “{0}”, who is archived. Restore them first.': [
    'این شماره از آنِ «{0}» است که بایگانی شده است. ابتدا او را بازگردانید.',
    'Bu numara “{0}” müşterisine ait, ama müşteri arşivde. Önce geri yükleyin.',
  ],
  'Somebody has put this to another record already.': [
    'کسی پیش‌تر این را به پروندهٔ دیگری وصل کرده است.',
    'Biri bunu zaten başka bir kayda bağladı.',
  ],
  'Choose at least one line of the account.': ['دست‌کم یکی از خطوط حساب را انتخاب کنید.', 'En az bir hat seçin.'],
  'Allow it to receive in your name.': [
    'تأیید کنید که دریافت به نام شما باشد.',
    'SMS’lerin sizin adınıza alınmasına izin verin.',
  ],
  'Enter the Auth Token with which Twilio signs.': [
    'Auth Token حساب Twilio را وارد کنید.',
    'Twilio hesabınızın Auth Token’ını girin.',
  ],
  'This server has no address yet that Twilio could call.': [
    'این سرور هنوز نشانی‌ای ندارد که Twilio به آن پیام بفرستد.',
    'Bu sunucunun internette bir adresi yok, Twilio mesaj gönderemez.',
  ],
  'This provider tells us by itself what comes in.': [
    'این پنل پیام‌های رسیده را خودش می‌فرستد.',
    'Bu sağlayıcıda yeni mesajlar kendiliğinden gelir.',
  ],
  'An Auth Token has 32 characters (0–9, a–f).': [
    'Auth Token سی‌ودو رقم یا حرف تا F دارد.',
    'Auth Token 32 karakterdir (0–9, a–f).',
  ],
  'Receiving of “{0}” has paused': ['دریافت «{0}» متوقف شد', '“{0}” artık mesaj almıyor'],
  'Whoever turned it on no longer looks after the panels. Turn it on again in your name.': [
    'کسی که اجازه داده بود دیگر پنل‌ها را مدیریت نمی‌کند. آن را دوباره به نام خود روشن کنید.',
    'Bunu açan kişi artık panellerle ilgilenmiyor. Kendi adınıza yeniden açın.',
  ],
})
