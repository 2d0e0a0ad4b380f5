import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  'No recipients yet': ['هنوز گیرنده‌ای ندارد', 'Henüz alıcı yok'],
  'No subject': ['بدون موضوع', 'Konu yok'],
  'Only your drafts are shown. Server Drafts folders are separate.': [
    'تنها پیش‌نویس‌های شما نشان داده می‌شوند. پوشه‌های پیش‌نویس سرور جدا هستند.',
    'Yalnızca burada yazdığınız taslaklar görünür, sunucudaki Taslaklar klasörü görünmez.',
  ],
  'No saved drafts': ['پیش‌نویس ذخیره‌شده‌ای نیست', 'Kayıtlı taslak yok'],
  'What you write is kept here until you send it.': [
    'آنچه می‌نویسید تا هنگام ارسال اینجا می‌ماند.',
    'Yazdıklarınız gönderene kadar burada durur.',
  ],
  'Review deletion': ['حذف', 'Sil'],
  'Review saved draft deletion': ['حذف پیش‌نویس', 'Taslağı sil'],
  'This deletes the selected Ririda draft. It does not read its content, change server mail or send email.': [
    'فقط این پیش‌نویس حذف می‌شود. ایمیل‌های دیگر تغییر نمی‌کنند و چیزی فرستاده نمی‌شود.',
    'Yalnızca bu taslak silinir. Hiçbir e-posta gönderilmez.',
  ],
  'Keep saved draft': ['نگه داشتن پیش‌نویس', 'Taslağı tut'],
  'Confirm delete draft': ['حذف پیش‌نویس', 'Evet, sil'],
})
