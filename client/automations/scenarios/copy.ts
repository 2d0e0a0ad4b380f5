import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Test “{0}”': ['آزمایش «{0}»', '“{0}” dene'],
  'See what it would do. Nothing of it happens.': [
    'ببینید چه می‌کند. هیچ‌کدام واقعاً رخ نمی‌دهد.',
    'Ne yapacağını görün. Hiçbiri gerçekten olmaz.',
  ],
  'Choose a task': ['انتخاب تسک', 'Görev seçin'],
  Scenario: ['سناریو', 'Senaryo'],
  'Run scenario': ['اجرای سناریو', 'Senaryoyu çalıştır'],
  'Save scenario': ['ذخیرهٔ سناریو', 'Senaryoyu kaydet'],
  'Scenario completed': ['سناریو اجرا شد', 'Senaryo tamamlandı'],
  'Tested “{0}” with {1}.': ['«{0}» با «{1}» آزمایش شد.', '“{0}”, “{1}” ile denendi.'],
  'Scenario case saved': ['سناریو ذخیره شد', 'Senaryo kaydedildi'],
  'Could not run scenario': ['سناریو اجرا نشد', 'Senaryo çalıştırılamadı'],
  'Saved scenarios': ['سناریوهای ذخیره‌شده', 'Kayıtlı senaryolar'],
  'Earlier tests': ['آزمایش‌های قبلی', 'Önceki denemeler'],
  'Would run': ['اجرا می‌شود', 'Çalışırdı'],
  'Would not run': ['اجرا نمی‌شود', 'Çalışmazdı'],

  // What a rule is tried on
  'Default scenario': ['سناریوی پیش‌فرض', 'Varsayılan senaryo'],
  'Run the rule against a realistic sample payload.': [
    'قانون را روی یک رویداد نمونهٔ واقع‌نما اجرا کنید.',
    'Kuralı gerçekçi bir örnek olayla çalıştırın.',
  ],
  'Happy path': ['مسیر عادی', 'Olağan akış'],
  'Run this rule against a sample task you choose.': [
    'این قانون را روی تسک نمونه‌ای که انتخاب می‌کنید اجرا کنید.',
    'Bu kuralı seçtiğiniz örnek bir görevle çalıştırın.',
  ],
  'Regression check': ['بررسی دوباره', 'Yeniden kontrol'],
  'Use another real task to make sure the rule still behaves correctly.': [
    'با یک تسک واقعی دیگر مطمئن شوید که قانون هنوز درست کار می‌کند.',
    'Kuralın hâlâ doğru çalıştığından emin olmak için başka bir gerçek görev kullanın.',
  ],
})
