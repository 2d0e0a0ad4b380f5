import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Only service accounts for an SMS panel of the customer can be connected to one.': [
    'این کار فقط برای مشتریانی ممکن است که پنل پیامک خودشان را دارند.',
    'Yalnızca “Müşterinin kendi SMS paneli için” işaretli hizmet hesaplarına panel bağlanabilir.',
  ],
  'This person has no access to the portal of this customer.': [
    'این فرد به پورتال این مشتری دسترسی ندارد.',
    'Bu kişi müşterinin sayfasını açamıyor.',
  ],
  'The customer’s panel can not be opened. Connect it again.': [
    'پنل مشتری باز نمی‌شود. دوباره آن را وصل کنید.',
    'Müşterinin paneli açılamıyor. Yeniden bağlayın.',
  ],
  'Only those who can see this service account can get access to its panel.': [
    'فقط کسی که این حساب خدمات را می‌بیند می‌تواند به پنل آن دسترسی بگیرد.',
    'Panele yalnızca bu hizmet hesabını görebilenler bakabilir.',
  ],
  'This colleague has access already, or has asked for it.': [
    'این همکار هم‌اکنون دسترسی دارد یا آن را درخواست کرده است.',
    'Bu iş arkadaşınızın zaten izni var ya da izin istedi.',
  ],
  'There is no access to this panel now.': ['اکنون به این پنل دسترسی نیست.', 'Bu panele bakma izni şu anda yok.'],
  'This was decided already, or has expired.': [
    'تکلیف این درخواست پیش‌تر روشن شده یا مهلتش گذشته است.',
    'Bu konuda zaten karar verildi ya da süresi doldu.',
  ],
  'Somebody asks for access to your SMS panel': [
    'کسی دسترسی به پنل پیامک شما را درخواست کرده است',
    'Biri SMS panelinize bakmak istiyor',
  ],
  'Look at the request': ['دیدن درخواست', 'Talebi gör'],
  'You can see the panel now': ['می‌توانید پنل را ببینید', 'Müşteri SMS paneline bakmanıza izin verdi'],
  'The customer has declined access to the panel': [
    'مشتری دسترسی به پنل را رد کرد',
    'Müşteri SMS paneline bakmanıza izin vermedi',
  ],
  'The customer has ended access to the panel': [
    'مشتری به دسترسی پنل پایان داد',
    'Müşteri SMS paneline bakma iznini geri aldı',
  ],
})
