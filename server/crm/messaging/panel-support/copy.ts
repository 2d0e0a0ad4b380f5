import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Only service accounts for an SMS panel of the customer can be bound to one.': [
    'فقط حساب خدماتی که برای پنل پیامک خود مشتری است به پنل وصل می‌شود.',
    'Yalnızca müşterinin SMS paneli için olan hizmet hesapları bir panele bağlanabilir.',
  ],
  'This person has no access to the portal of this customer.': [
    'این فرد به درگاه این مشتری دسترسی ندارد.',
    'Bu kişinin bu müşterinin portalına erişimi yok.',
  ],
  'The customer’s panel can not be opened. Bind it again.': [
    'پنل مشتری باز نمی‌شود. دوباره آن را وصل کنید.',
    'Müşterinin paneli açılamıyor. Yeniden bağlayın.',
  ],
  'Only somebody who reads this service account can get access to its panel.': [
    'فقط کسی که این حساب خدمات را می‌بیند می‌تواند به پنل آن دسترسی بگیرد.',
    'Panele yalnızca bu hizmet hesabını gören biri erişebilir.',
  ],
  'This colleague has access already, or has asked for it.': [
    'این همکار هم‌اکنون دسترسی دارد یا آن را درخواست کرده است.',
    'Bu iş arkadaşının zaten erişimi var ya da erişim istedi.',
  ],
  'There is no access to this panel now.': ['اکنون دسترسی به این پنل نیست.', 'Şu anda bu panele erişim yok.'],
  'This has been decided already, or is over.': [
    'این پیش‌تر تصمیم‌گیری شده یا پایان یافته است.',
    'Bu konuda zaten karar verildi ya da süresi doldu.',
  ],
  'Somebody asks for access to your SMS panel': [
    'کسی دسترسی به پنل پیامک شما را درخواست کرده است',
    'Biri SMS panelinize erişim istiyor',
  ],
  'You may read the panel': ['می‌توانید پنل را ببینید', 'Paneli görebilirsiniz'],
  'The customer has declined access to the panel': ['مشتری دسترسی به پنل را رد کرد', 'Müşteri panele erişimi reddetti'],
  'The customer has ended access to the panel': ['مشتری به دسترسی پنل پایان داد', 'Müşteri panele erişimi sonlandırdı'],
})
