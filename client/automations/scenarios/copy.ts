import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Test “{0}”': ['آزمایش «{0}»', '“{0}” dene'],
  'See what it would do. Nothing of it happens.': [
    'ببینید چه می‌کند. هیچ‌کدام واقعاً رخ نمی‌دهد.',
    'Ne yapacağını görün. Hiçbiri gerçekten olmaz.',
  ],
  Close: ['بستن', 'Kapat'],
  'Choose a task': ['انتخاب تسک', 'Görev seçin'],
  'Sample event': ['رویداد نمونه', 'Örnek olay'],
  'Default scenario': ['سناریوی پیش‌فرض', 'Varsayılan senaryo'],
  'Run scenario': ['اجرای سناریو', 'Senaryoyu çalıştır'],
  'Save scenario': ['ذخیرهٔ سناریو', 'Senaryoyu kaydet'],
  'Scenario case saved': ['سناریو ذخیره شد', 'Senaryo kaydedildi'],
  'Could not run scenario': ['سناریو اجرا نشد', 'Senaryo çalıştırılamadı'],
  'Saved scenarios': ['سناریوهای ذخیره‌شده', 'Kayıtlı senaryolar'],
  'Earlier tests': ['آزمایش‌های قبلی', 'Önceki denemeler'],
  'Would run': ['اجرا می‌شود', 'Çalışırdı'],
  'Would not run': ['اجرا نمی‌شود', 'Çalışmazdı'],
})
