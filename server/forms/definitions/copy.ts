import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Say how much people pay, as a whole amount, or which field says so.': [
    'بگویید مردم چه مبلغ کاملی می‌پردازند یا کدام فیلد آن را می‌گوید.',
    'İnsanların ne kadar ödeyeceğini tam tutar olarak yazın ya da bunu söyleyen alanı seçin.',
  ],
  'Fill in the blank first.': ['اول جای خالی را پر کنید.', 'Önce boşluğu doldurun.'],
  'Forms lie in form lists only.': [
    'فرم‌ها فقط در لیست‌های فرم قرار می‌گیرند.',
    'Formlar yalnızca form listelerinde durur.',
  ],
})
