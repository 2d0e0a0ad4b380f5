import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'The customer of this record has no such number. Add it to the customer first, if it is theirs.': [
    'مشتری این پرونده چنین شماره‌ای ندارد. اگر شمارهٔ اوست، ابتدا آن را به مشتری اضافه کنید.',
    'Bu kaydın müşterisinde böyle bir numara yok. Onunsa önce müşteriye ekleyin.',
  ],
  'This number belongs to “{0}”. Choose them as the customer.': [
    'این شماره از آنِ «{0}» است. او را به‌عنوان مشتری انتخاب کنید.',
    'Bu numara “{0}” müşterisine ait. Müşteri olarak onu seçin.',
  ],
  'This customer is known by another number. Ask a colleague who may change that, or add a contact.': [
    'این مشتری با شمارهٔ دیگری شناخته می‌شود. از همکاری که می‌تواند آن را تغییر دهد بخواهید، یا مخاطبی اضافه کنید.',
    'Bu müşteri başka bir numarayla biliniyor. Bunu değiştirebilen bir iş arkadaşınıza sorun ya da bir kişi ekleyin.',
  ],
  'This number belongs to “{0}”, who is archived. Restore them first.': [
    'این شماره از آنِ «{0}» است که بایگانی شده است. ابتدا او را بازگردانید.',
    'Bu numara arşivlenmiş olan “{0}” müşterisine ait. Önce onu geri yükleyin.',
  ],
  'Somebody has put this to another record already.': [
    'کسی این را پیش‌تر به پروندهٔ دیگری سپرده است.',
    'Biri bunu zaten başka bir kayda bağladı.',
  ],
  'Choose at least one line of the account.': [
    'دست‌کم یکی از خطوط حساب را انتخاب کنید.',
    'Hesabın en az bir hattını seçin.',
  ],
  'Allow it to receive in your name.': ['اجازه دهید به نام شما دریافت کند.', 'Sizin adınıza almasına izin verin.'],
  'Enter the Auth Token with which Twilio signs.': [
    'Auth Token را که Twilio با آن امضا می‌کند وارد کنید.',
    'Twilio’nun imzaladığı Auth Token’ı girin.',
  ],
  'This server has no address yet that Twilio could call.': [
    'این سرور هنوز نشانی‌ای ندارد که Twilio بتواند آن را فرا بخواند.',
    'Bu sunucunun henüz Twilio’nun çağırabileceği bir adresi yok.',
  ],
  'This provider tells us by itself what comes in.': [
    'این ارائه‌دهنده خودش خبر می‌دهد چه رسیده است.',
    'Bu sağlayıcı gelenleri kendisi bildirir.',
  ],
  'An Auth Token has 32 digits or letters up to F.': [
    'Auth Token سی‌ودو رقم یا حرف تا F دارد.',
    'Auth Token, F’ye kadar 32 rakam veya harften oluşur.',
  ],
  'Receiving of “{0}” has paused': ['دریافت «{0}» متوقف شد', '“{0}” almayı duraklattı'],
  'Whoever had allowed it does not look after the panels any more. Turn it on again in your name.': [
    'کسی که اجازه داده بود دیگر پنل‌ها را مدیریت نمی‌کند. آن را دوباره به نام خود روشن کنید.',
    'Buna izin veren kişi artık panellerle ilgilenmiyor. Kendi adınıza yeniden açın.',
  ],
})
