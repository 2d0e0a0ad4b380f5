import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Nobody leads these units any more': ['این واحدها دیگر سرپرستی ندارند', 'Bu birimlerin artık yöneticisi yok'],
  'The series “{0}” runs out of numbers': ['شماره‌های سری «{0}» رو به پایان است', '“{0}” serisinin numaraları bitiyor'],
  'The series “{0}” has no numbers left': ['سری «{0}» دیگر شماره‌ای ندارد', '“{0}” serisinde numara kalmadı'],
  'Numbers left: {0}': ['شماره‌های باقی‌مانده: {0}', 'Kalan numara: {0}'],
  'What comes from now on gets none, until you give it a higher last number.': [
    'آنچه از این پس برسد شماره نمی‌گیرد، تا شمارهٔ پایانی را بالاتر ببرید.',
    'Siz son numarayı yükseltene kadar bundan sonra gelenler numara almaz.',
  ],
  'Turn on the organization under “Governance” first.': [
    'نخست سازمان را در «تنظیمات اداری» روشن کنید.',
    'Önce “Ofis ayarları” altında organizasyonu açın.',
  ],
  'Choose somebody who works in this workspace.': [
    'کسی را انتخاب کنید که در این ورکاسپیس کار می‌کند.',
    'Bu çalışma alanında çalışan birini seçin.',
  ],
  'Another unit has the code {0}.': ['واحد دیگری کد {0} را دارد.', 'Başka bir birimin kodu {0}.'],
  'A unit can not lie within itself.': ['یک واحد نمی‌تواند زیرمجموعهٔ خودش باشد.', 'Bir birim kendi içinde yer alamaz.'],
  'The series “{0}” has this prefix already.': [
    'سری «{0}» از پیش همین پیشوند را دارد.',
    '“{0}” serisi bu ön eki zaten kullanıyor.',
  ],
  'The last number comes before the first.': [
    'شمارهٔ پایانی پیش از شمارهٔ آغاز است.',
    'Son numara ilk numaradan önce geliyor.',
  ],
  'Numbers that begin anew each year need the year in them.': [
    'شماره‌هایی که هر سال از نو آغاز می‌شوند باید سال را در خود داشته باشند.',
    'Her yıl yeniden başlayan numaralar yılı içermelidir.',
  ],
  'Say why you change this series.': ['بگویید چرا این سری را تغییر می‌دهید.', 'Bu seriyi neden değiştirdiğinizi yazın.'],
  'You may not use the series “{0}”.': [
    'اجازهٔ استفاده از سری «{0}» را ندارید.',
    '“{0}” serisini kullanma yetkiniz yok.',
  ],
  'The series “{0}” gives out no numbers now.': [
    'سری «{0}» اکنون شماره‌ای صادر نمی‌کند.',
    '“{0}” serisi şu anda numara vermiyor.',
  ],
  'The series “{0}” has no numbers left.': ['سری «{0}» شماره‌ای باقی ندارد.', '“{0}” serisinde numara kalmadı.'],
  'This has its official number already.': [
    'این مورد از پیش شمارهٔ رسمی خود را دارد.',
    'Bunun resmî numarası zaten var.',
  ],
  'This field takes no number of this series.': [
    'این فیلد شماره‌ای از این سری نمی‌پذیرد.',
    'Bu alan bu seriden numara almaz.',
  ],
  'This number stands in the file twice.': ['این شماره دو بار در فایل آمده است.', 'Bu numara dosyada iki kez geçiyor.'],
  'There is no such numbering series.': ['چنین سری شماره‌گذاری وجود ندارد.', 'Böyle bir numaralandırma serisi yok.'],
  'The date needs a time and its offset, such as 2026-09-01T09:00:00+03:30.': [
    'تاریخ باید ساعت و اختلاف زمانی داشته باشد؛ مانند 2026-09-01T09:00:00+03:30.',
    'Tarihte saat ve saat farkı bulunmalı; örneğin 2026-09-01T09:00:00+03:30.',
  ],
  'This date lies in the future.': ['این تاریخ در آینده است.', 'Bu tarih gelecekte.'],
  'The number does not match the series, its counter and its date.': [
    'شماره با سری، شمارنده و تاریخ آن نمی‌خواند.',
    'Numara; seri, sayaç ve tarihle eşleşmiyor.',
  ],
  'This record cannot have another number.': [
    'این رکورد نمی‌تواند شمارهٔ دیگری بگیرد.',
    'Bu kayıt başka bir numara alamaz.',
  ],
  'A quotation gets its number on its own page, when somebody reserves one or issues it.': [
    'پیش‌فاکتور شماره‌اش را در صفحهٔ خودش می‌گیرد، وقتی کسی شماره را رزرو یا پیش‌فاکتور را صادر کند.',
    'Teklif numarasını kendi sayfasında, biri numara ayırdığında ya da teklifi kesinleştirdiğinde alır.',
  ],
  'This number is in the register already.': ['این شماره از پیش در دفتر ثبت است.', 'Bu numara zaten kayıtta.'],
  'There is no such record here, or you may not see it.': [
    'چنین رکوردی اینجا نیست، یا اجازهٔ دیدن آن را ندارید.',
    'Burada böyle bir kayıt yok ya da görme yetkiniz yok.',
  ],
})
