import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'A correction waits for your decision': ['اصلاحی منتظر تصمیم شماست', 'Bir düzeltme kararınızı bekliyor'],
  'Your correction was applied': ['اصلاح شما اعمال شد', 'Düzeltmeniz uygulandı'],
  'Your correction was rejected': ['اصلاح شما رد شد', 'Düzeltmeniz reddedildi'],
  'Propose another name, phone number or email address than the customer has.': [
    'نام، شماره یا ایمیلی پیشنهاد دهید که با آنچه مشتری دارد فرق کند.',
    'Müşteride olandan farklı bir ad, telefon numarası veya e-posta adresi önerin.',
  ],
  'There are many proposals for this customer already. Somebody has to decide on them first.': [
    'برای این مشتری پیشنهادهای زیادی هست. ابتدا کسی باید دربارهٔ آن‌ها تصمیم بگیرد.',
    'Bu müşteri için çok sayıda öneri bekliyor. Önce onlara karar verilmeli.',
  ],
  'Somebody has decided on this already.': ['کسی پیش از این تصمیم گرفته است.', 'Buna zaten karar verilmiş.'],
  'What this has changed was changed again since. Edit the customer instead.': [
    'آنچه این پیشنهاد تغییر داده بود دوباره تغییر کرده است. به جای آن مشتری را ویرایش کنید.',
    'Bu bilgiler o zamandan beri yeniden değişti. Müşteriyi kendiniz düzenleyin.',
  ],
})
