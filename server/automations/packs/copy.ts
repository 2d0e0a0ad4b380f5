import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'This is no export of automations. Please check the text and try again.': [
    'این خروجی اتوماسیون‌ها نیست. لطفاً متن را بررسی و دوباره تلاش کنید.',
    'Bu bir otomasyon dışa aktarımı değil. Lütfen metni kontrol edip yeniden deneyin.',
  ],
  'Nothing was imported, because the automation “{0}” is not complete.': [
    'چیزی وارد نشد، چون اتوماسیون «{0}» کامل نیست.',
    '“{0}” otomasyonu eksik olduğu için hiçbir şey içe aktarılmadı.',
  ],
  'Nothing was changed, because the automation “{0}” is not complete.': [
    'چیزی تغییر نکرد، چون اتوماسیون «{0}» کامل نیست.',
    '“{0}” otomasyonu eksik olduğu için hiçbir şey değiştirilmedi.',
  ],
  'None of the automations of this pack are there any more.': [
    'هیچ‌یک از اتوماسیون‌های این بسته دیگر وجود ندارد.',
    'Bu paketteki otomasyonların hiçbiri artık yok.',
  ],
})
