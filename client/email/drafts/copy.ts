import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  'No recipients yet': ['هنوز گیرنده‌ای ندارد', 'Henüz alıcı yok'],
  'No subject': ['بدون موضوع', 'Konu yok'],
  'Only your drafts are shown. Server Drafts folders are separate.': [
    'تنها پیش‌نویس‌های شما نشان داده می‌شوند. پوشه‌های پیش‌نویس سرور جدا هستند.',
    'Yalnızca sizin taslaklarınız görünür. Sunucudaki Taslaklar klasörleri ayrıdır.',
  ],
  'No saved drafts': ['پیش‌نویس ذخیره‌شده‌ای نیست', 'Kayıtlı taslak yok'],
  'What you write is kept here until you send it.': [
    'آنچه می‌نویسید تا هنگام ارسال اینجا می‌ماند.',
    'Yazdıklarınız gönderene kadar burada durur.',
  ],
  'Review deletion': ['بازبینی حذف', 'Silmeyi gözden geçir'],
  'Review saved draft deletion': ['بازبینی حذف پیش‌نویس', 'Kayıtlı taslağın silinmesini gözden geçir'],
  'This deletes the selected Ririda draft. It does not read its content, change server mail or send email.': [
    'این کار پیش‌نویس انتخاب‌شده در ریریدا را حذف می‌کند. محتوای آن خوانده نمی‌شود، ایمیل‌های سرور تغییر نمی‌کنند و ایمیلی فرستاده نمی‌شود.',
    'Bu, seçilen Ririda taslağını siler. İçeriğini okumaz, sunucudaki postayı değiştirmez ve e-posta göndermez.',
  ],
  'Keep saved draft': ['نگه داشتن پیش‌نویس', 'Taslağı tut'],
  'Confirm delete draft': ['تأیید حذف پیش‌نویس', 'Taslağı silmeyi onayla'],
})
