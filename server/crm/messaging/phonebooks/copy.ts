import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'The account has no such phone book. Please check both ids.': [
    'حساب چنین دفتر تلفنی ندارد. لطفاً هر دو شناسه را بررسی کنید.',
    'Hesapta böyle bir telefon rehberi yok. Lütfen iki kimliği de kontrol edin.',
  ],
  'This provider has no phone books that we can write.': [
    'این ارائه‌دهنده دفتر تلفنی ندارد که بتوانیم در آن بنویسیم.',
    'Bu sağlayıcının yazabileceğimiz bir telefon rehberi yok.',
  ],
  'Nobody writes into this phone book now. An admin can verify it anew.': [
    'اکنون کسی در این دفتر تلفن نمی‌نویسد. یک مدیر می‌تواند دوباره آن را تأیید کند.',
    'Şu anda bu telefon rehberine kimse yazmıyor. Bir yönetici onu yeniden doğrulayabilir.',
  ],
  'This phone book has more than {0} entries. Please bring it along as a file.': [
    'این دفتر تلفن بیش از {0} مورد دارد. لطفاً آن را به‌صورت فایل بیاورید.',
    'Bu telefon rehberinde {0} kayıttan fazlası var. Lütfen onu dosya olarak getirin.',
  ],
  'This number is on its way there already. Please wait for what comes of that.': [
    'این شماره هم‌اکنون در راه آنجاست. لطفاً منتظر نتیجه بمانید.',
    'Bu numara zaten oraya gidiyor. Lütfen sonucunu bekleyin.',
  ],
  'This has left already. See what the provider says of it.': [
    'این پیش‌تر فرستاده شده است. ببینید ارائه‌دهنده دربارهٔ آن چه می‌گوید.',
    'Bu zaten gönderildi. Sağlayıcının ne dediğine bakın.',
  ],
  'The source changed. Unlock the original Vault item again.': [
    'منبع تغییر کرده است. مورد اصلی را دوباره در گاوصندوق باز کنید.',
    'Kaynak değişti. Kasadaki özgün öğeyi yeniden açın.',
  ],
})
