import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  // Of an icon alone
  'Select icon': ['انتخاب آیکن', 'Simge seç'],
  'Search icons': ['جستجوی آیکن‌ها', 'Simge ara'],
  'Search by name or shape…': ['جستجو با نام یا شکل آیکن…', 'Ada veya şekle göre ara…'],
  'No icons found. Try another name or shape.': [
    'آیکنی پیدا نشد. نام یا شکل دیگری را جستجو کنید.',
    'Simge bulunamadı. Başka bir ad veya şekil deneyin.',
  ],
  'No icon': ['بدون آیکن', 'Simge yok'],

  // Of an icon with a colour
  'Icon & color': ['آیکن و رنگ', 'Simge ve renk'],
  'Choose {0} icon and color': ['انتخاب آیکن و رنگ {0}', '{0}: simge ve renk seç'],
  'Choose an icon and color': ['یک آیکن و یک رنگ انتخاب کنید', 'Bir simge ve renk seçin'],
  'Selected color {0}': ['رنگ انتخاب‌شده: {0}', 'Seçili renk: {0}'],
  'Personalize this {0}': ['ظاهر {0} را به سلیقه خود درآورید', 'Görünümünü kişiselleştirin: {0}'],
  'Search icons...': ['جستجوی آیکن...', 'Simge ara...'],
  'Search {0} icons': ['جستجوی آیکن برای {0}', '{0} için simge ara'],
  '{0} icons': ['آیکن‌های {0}', '{0} simgeleri'],
  'Use {0} icon': ['استفاده از آیکن {0}', '{0} simgesini kullan'],
  'No icons found': ['آیکنی پیدا نشد', 'Simge bulunamadı'],
  '{0} color': ['رنگ {0}', '{0} rengi'],
  'Use color {0}': ['استفاده از رنگ {0}', '{0} rengini kullan'],

  // Of a space, a list and a folder
  '{0} color & icon': ['رنگ و آیکن {0}', '{0}: renk ve simge'],
  'Choose the appearance of {0}.': ['ظاهر {0} را انتخاب کنید.', 'Görünümü seçin: {0}.'],
  'this space': ['این فضا', 'bu alan'],
  'this list': ['این لیست', 'bu liste'],
  'Save appearance': ['ذخیره ظاهر', 'Görünümü kaydet'],
  'Folder color': ['رنگ پوشه', 'Klasör rengi'],
  'Choose a color for this folder.': ['برای این پوشه رنگی انتخاب کنید.', 'Bu klasör için bir renk seçin.'],
  'Suggested colors': ['رنگ‌های پیشنهادی', 'Önerilen renkler'],
  'Select color {0}': ['انتخاب رنگ {0}', '{0} rengini seç'],
  'Custom color': ['رنگ دلخواه', 'Özel renk'],
  'Open the full color picker.': ['همه رنگ‌ها را باز کنید.', 'Tüm renkleri açın.'],
  'Choose a custom folder color': ['انتخاب رنگ دلخواه برای پوشه', 'Klasör için özel renk seç'],
  'Choose a custom color': ['انتخاب رنگ دلخواه', 'Özel renk seç'],
  'Save color': ['ذخیره رنگ', 'Rengi kaydet'],

  // Of a colour alone
  'Choose status color': ['انتخاب رنگ وضعیت', 'Durum rengini seç'],
  'Custom status color': ['رنگ سفارشی وضعیت', 'Özel durum rengi'],

  Red: ['قرمز', 'Kırmızı'],
  Orange: ['نارنجی', 'Turuncu'],
  Amber: ['کهربایی', 'Kehribar'],
  Yellow: ['زرد', 'Sarı'],
  Lime: ['لیمویی', 'Limon yeşili'],
  Green: ['سبز', 'Yeşil'],
  Emerald: ['زمردی', 'Zümrüt'],
  Teal: ['سبزآبی', 'Turkuaz'],
  Cyan: ['فیروزه‌ای', 'Camgöbeği'],
  'Sky blue': ['آبی آسمانی', 'Gök mavisi'],
  Blue: ['آبی', 'Mavi'],
  Indigo: ['نیلی', 'Çivit mavisi'],
  Violet: ['بنفش', 'Menekşe'],
  Purple: ['ارغوانی', 'Mor'],
  Lavender: ['یاسی', 'Lavanta'],
  Fuchsia: ['سرخابی', 'Fuşya'],
  Pink: ['صورتی', 'Pembe'],
  'Deep violet': ['بنفش تیره', 'Koyu menekşe'],
  Gray: ['خاکستری', 'Gri'],

  // Of a time zone
  Timezone: ['منطقه زمانی', 'Saat dilimi'],
  'Search timezones...': ['جستجوی منطقه زمانی...', 'Saat dilimi ara...'],
  'No timezone found.': ['منطقه زمانی پیدا نشد.', 'Saat dilimi bulunamadı.'],
  Device: ['دستگاه', 'Cihaz'],
  'Not set': ['تنظیم نشده', 'Ayarlanmadı'],
  'Search by title or code, or paste a link': [
    'جستجو با عنوان یا کد، یا چسباندن پیوند',
    'Başlık veya kodla arayın ya da bağlantı yapıştırın',
  ],
  'Loading tasks…': ['در حال دریافت تسک‌ها…', 'Görevler yükleniyor…'],
  'No tasks found': ['تسکی پیدا نشد', 'Görev bulunamadı'],
  'Untitled task': ['تسک بدون عنوان', 'Adsız görev'],
})
