import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Scroll to see the full preview.': [
    'برای دیدن کل پیش‌نمایش پیمایش کنید.',
    'Önizlemenin tamamını görmek için kaydırın.',
  ],

  // Beside a form
  'Updates as you change the form. Enter your details in the form.': [
    'با تغییر فرم به‌روز می‌شود. اطلاعات را در فرم وارد کنید.',
    'Formu değiştirdikçe güncellenir. Bilgilerinizi forma girin.',
  ],
  'Browse the creation preview': ['مرور پیش‌نمایش ساخت', 'Oluşturma önizlemesine göz at'],
  'Back in preview': ['برگشت در پیش‌نمایش', 'Önizlemede geri'],
  'Forward in preview': ['جلو رفتن در پیش‌نمایش', 'Önizlemede ileri'],
  'Preview pages': ['صفحه‌های پیش‌نمایش', 'Önizleme sayfaları'],
})
