import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Choose a role': ['یک نقش انتخاب کنید', 'Bir rol seçin'],
  Customer: ['مشتری', 'Müşteri'],
  Export: ['خروجی گرفتن', 'Dışa aktar'],
  'Everybody sees this field.': ['همه این فیلد را می‌بینند.', 'Bu alanı herkes görür.'],
  Field: ['فیلد', 'Alan'],
  'Field access': ['دسترسی فیلدها', 'Alan erişimi'],
  Readable: ['خواندنی', 'Okunabilir'],
  Restricted: ['محدود', 'Kısıtlı'],
  'Save field access': ['ذخیرهٔ دسترسی فیلدها', 'Alan erişimini kaydet'],
  'Use existing workspace roles to control viewing, editing and exporting independently.': [
    'با نقش‌های موجود، مشاهده، ویرایش و خروجی گرفتن را جداگانه کنترل کنید.',
    'Görüntüleme, düzenleme ve dışa aktarmayı mevcut rollerle ayrı ayrı yönetin.',
  ],
  View: ['مشاهده', 'Görüntüleme'],
  'There is a property named “{0}” already.': ['ویژگی‌ای به نام «{0}» هست.', '“{0}” adlı bir özellik zaten var.'],
  'Workspace role': ['نقش ورکاسپیس', 'Çalışma alanı rolü'],
  'Add change to draft': ['افزودن تغییر به پیش\u200cنویس', 'Değişikliği taslağa ekle'],
  'Applies to': ['برای', 'Uygulandığı yer'],
  'Choose a draft': ['یک پیش\u200cنویس انتخاب کنید', 'Bir taslak seçin'],
  'Configuration draft': ['پیش\u200cنویس پیکربندی', 'Yapılandırma taslağı'],
  'Configuration family': ['گونهٔ پیکربندی', 'Yapılandırma türü'],
  Property: ['ویژگی', 'Özellik'],
  'Lead scoring': ['امتیازدهی سرنخ‌ها', 'Aday puanlama'],
  'Customer segment': ['بخش مشتریان', 'Müşteri segmenti'],
  'Points for a qualified lead': ['امتیاز سرنخ تأییدشده', 'Nitelikli aday için puan'],
  'Customers with this record kind': ['مشتریان دارای این نوع پرونده', 'Bu kayıt türüne sahip müşteriler'],
  'Configuration label': ['برچسب پیکربندی', 'Yapılandırma etiketi'],
  'Configuration simulation and publishing': [
    'شبیه\u200cسازی و انتشار پیکربندی',
    'Yapılandırma simülasyonu ve yayımlama',
  ],
  'Create reviewed draft': ['ساخت پیش\u200cنویس بازبینی\u200cشده', 'İncelenmiş taslak oluştur'],
  Customers: ['مشتریان', 'Müşteriler'],
  'Draft name': ['نام پیش\u200cنویس', 'Taslak adı'],
  'Draft new configuration together': [
    'آماده\u200cسازی هم\u200cزمان پیکربندی تازه',
    'Yeni yapılandırmayı birlikte taslakla',
  ],
  'Enter proposed labels for selected original properties. Values and outbound messages are unaffected by this preview.':
    [
      'برای ویژگی\u200cهای انتخابی برچسب پیشنهادی بنویسید. این پیش\u200cنمایش بر مقدارها و پیام\u200cهای ارسالی اثری ندارد.',
      'Seçilen özellikler için önerilen etiketleri girin. Bu önizleme değerleri ve giden iletileri etkilemez.',
    ],
  'New name for “{0}”: {1}': ['نام تازه برای «{0}»: {1}', '“{0}” için yeni ad: {1}'],
  'Preview dependent changes and selectively publish against current versions.': [
    'تغییرهای وابسته را پیش\u200cنمایش کنید و موارد دلخواه را بر پایهٔ نسخه\u200cهای فعلی منتشر کنید.',
    'Bağlı değişiklikleri önizleyin ve seçtiklerinizi güncel sürümlere göre yayımlayın.',
  ],
  'Preview validates the selected changes with the original writers and rolls the transaction back. Publishing is a separate reviewed action.':
    [
      'پیش\u200cنمایش تغییرهای انتخابی را با همان قواعد اصلی بررسی می\u200cکند و همه را برمی\u200cگرداند. انتشار کار جداگانه\u200cای است که بازبینی می\u200cشود.',
      'Önizleme, seçilen değişiklikleri asıl kurallarla doğrular ve geri alır. Yayımlama ayrı, incelenen bir işlemdir.',
    ],
  'Publish selected changes': ['انتشار تغییرهای انتخاب\u200cشده', 'Seçilen değişiklikleri yayımla'],
  Published: ['منتشرشده', 'Yayımlanan'],
  Records: ['پرونده\u200cها', 'Kayıtlar'],
  'Rename properties': ['تغییر نام ویژگی\u200cها', 'Özellikleri yeniden adlandır'],
  'Save configuration draft': ['ذخیرهٔ پیش\u200cنویس پیکربندی', 'Yapılandırma taslağını kaydet'],
  '{0} affected': ['بر {0} مورد اثر دارد', '{0} kayıt etkilenir'],
  'Simulate and publish': ['شبیه\u200cسازی و انتشار', 'Simüle et ve yayımla'],
  'Simulation name': ['نام شبیه\u200cسازی', 'Simülasyon adı'],
  'Simulation performs no outbound delivery. Publishing creates selected configuration versions; it does not undo earlier actions.':
    [
      'شبیه\u200cسازی چیزی به بیرون نمی\u200cفرستد. انتشار نسخه\u200cهای انتخاب\u200cشدهٔ پیکربندی را می\u200cسازد و کارهای پیشین را برنمی\u200cگرداند.',
      'Simülasyon dışarıya hiçbir şey göndermez. Yayımlama, seçilen yapılandırma sürümlerini oluşturur; önceki işlemleri geri almaz.',
    ],
  'Value type': ['نوع مقدار', 'Değer türü'],
})
