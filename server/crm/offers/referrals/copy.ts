import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Nobody takes referrals from here at the moment.': [
    'اکنون کسی از اینجا معرفی نمی‌پذیرد.',
    'Şu anda buradan öneri alınmıyor.',
  ],
  'You have proposed enough people for today.': [
    'برای امروز به اندازهٔ کافی معرفی کرده‌اید.',
    'Bugünlük yeterince kişi önerdiniz.',
  ],
  'Referred by {0}': ['معرفی‌شده توسط {0}', '{0} önerdi'],
  'A customer knows somebody who may need you': [
    'مشتری کسی را می‌شناسد که شاید به شما نیاز داشته باشد',
    'Bir müşteri size ihtiyaç duyabilecek birini tanıyor',
  ],
})
