import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'The account has no such phone book. Please check both ids.': [
    'حساب چنین دفتر تلفنی ندارد. لطفاً هر دو شناسه را بررسی کنید.',
    'Twilio hesabınızda böyle bir rehber yok. İki SID’i de kontrol edin.',
  ],
  'This provider has no phone books that we can write.': [
    'این پنل دفتر تلفنی ندارد که بتوانیم در آن بنویسیم.',
    'Bu sağlayıcıda telefon rehberine yazılamıyor.',
  ],
  'Nobody writes into this phone book now. An admin can verify it anew.': [
    'این گروه اکنون شمارهٔ تازه نمی‌گیرد. مدیر می‌تواند دوباره آن را تأیید کند.',
    'Bu rehbere şu anda yazılamıyor. Bir yönetici onu yeniden kontrol edebilir.',
  ],
  'This phone book has more than {0} entries. Please bring it along as a file.': [
    'این دفتر تلفن بیش از {0} مورد دارد. لطفاً آن را به‌صورت فایل بیاورید.',
    'Bu rehberde {0} kayıttan fazlası var. Lütfen dosya olarak ekleyin.',
  ],
  'This number is on its way there already. Please wait for what comes of that.': [
    'این شماره هم‌اکنون در راه است. لطفاً منتظر نتیجه بمانید.',
    'Bu numara zaten yazılıyor. Lütfen sonucunu bekleyin.',
  ],
  'This has left already. See what the provider says of it.': [
    'این پیش‌تر فرستاده شده است. ببینید نتیجه چه بوده است.',
    'Bu zaten gönderildi. Sonucuna bakın.',
  ],
  'The source changed. Unlock the original Vault item again.': [
    'این شماره تغییر کرده است. آن را دوباره در گاوصندوق باز کنید.',
    'Kasadaki numara değişti. Kasada yeniden açın.',
  ],
})
