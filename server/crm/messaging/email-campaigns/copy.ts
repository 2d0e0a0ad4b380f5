import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'You get this email because you agreed to news from {0}.': [
    'این ایمیل را دریافت می‌کنید چون با دریافت خبرهای {0} موافقت کرده‌اید.',
    'Bu e-postayı, {0} haberlerini almayı kabul ettiğiniz için alıyorsunuz.',
  ],
  'Unsubscribed by the link in “{0}”.': ['لغو اشتراک با پیوند «{0}».', '“{0}” içindeki bağlantıyla abonelikten çıktı.'],
  Unsubscribe: ['لغو اشتراک', 'Abonelikten çık'],
  'The mailbox of this campaign is gone, or you do not use it. Choose another one.': [
    'صندوق این کمپین دیگر نیست یا شما به آن دسترسی ندارید. صندوق دیگری انتخاب کنید.',
    'Bu kampanyanın posta kutusu silinmiş ya da size kapalı. Başka birini seçin.',
  ],
  'Choose two different versions, both for the purpose of this campaign.': [
    'دو نسخهٔ متفاوت انتخاب کنید که هر دو برای همین نوع ایمیل باشند.',
    'İki farklı e-posta seçin; ikisi de kampanyayla aynı amaç için olmalı.',
  ],
  'Only campaigns by email have this.': [
    'فقط کمپین‌های ایمیلی این را دارند.',
    'Bu yalnızca e-posta kampanyalarında var.',
  ],
})
