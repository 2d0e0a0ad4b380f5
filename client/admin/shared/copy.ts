/*
 * Holds the Persian and Turkish wording, keyed by the English text, that settings and the logo
 * upload share.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

/**
 * The percent sign is part of each translation, since Turkish puts it before the number: 40
 * becomes %40. Callers pass the bare number.
 */
export const { useText } = defineCopy({
  'Workspace settings': ['تنظیمات ورکاسپیس', 'Çalışma alanı ayarları'],
  General: ['عمومی', 'Genel'],
  Connections: ['اتصال‌ها', 'Bağlantılar'],
  'Save changes': ['ذخیره تغییرات', 'Değişiklikleri kaydet'],
  'Changes were not saved': ['تغییرات ذخیره نشد', 'Değişiklikler kaydedilmedi'],
  'Choose a logo': ['انتخاب لوگو', 'Logo seç'],
  'Uploading… {0}%': ['در حال بارگذاری… {0}٪', 'Yükleniyor… %{0}'],
  'Logo upload failed. Please try again.': [
    'بارگذاری لوگو ناموفق بود. دوباره تلاش کنید.',
    'Logo yüklemesi başarısız oldu. Lütfen tekrar deneyin.',
  ],
})
