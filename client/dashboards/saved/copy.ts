import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Dashboards: ['داشبوردها', 'Panolar'],
  'Everybody in the workspace has these figures. Each person sees what they may open.': [
    'این عددها برای همهٔ اعضای ورکاسپیس یکی است. هر کس چیزی را می‌بیند که اجازهٔ بازکردنش را دارد.',
    'Bu sayılar çalışma alanındaki herkes için aynıdır. Herkes açabildiklerini görür.',
  ],
  'Dashboard not found': ['داشبورد پیدا نشد', 'Pano bulunamadı'],
  'This workspace view could not be loaded.': [
    'این نمای ورکاسپیس بارگذاری نشد.',
    'Bu çalışma alanı görünümü yüklenemedi.',
  ],
  'Add widget': ['افزودن ویجت', 'Bileşen ekle'],
  'No widgets yet': ['هنوز ویجتی وجود ندارد', 'Henüz bileşen yok'],
  'Add your first widget to turn this dashboard into a live operating surface.': [
    'اولین ویجت را اضافه کنید تا این داشبورد به یک اتاق عملیات زنده تبدیل شود.',
    'Bu panoyu canlı bir çalışma alanına dönüştürmek için ilk bileşeninizi ekleyin.',
  ],
  'Showing the 500 most recent widgets.': ['۵۰۰ ویجت اخیر نمایش داده شده‌اند.', 'En son 500 bileşen gösteriliyor.'],
  'Tasks by status': ['تسک‌ها به تفکیک وضعیت', 'Duruma göre görevler'],
  'Tasks by priority': ['تسک‌ها به تفکیک اولویت', 'Önceliğe göre görevler'],
  'Tasks by person': ['تسک‌ها به تفکیک افراد', 'Kişiye göre görevler'],

  // A card
  'Could not load widget.': ['بارگذاری ویجت انجام نشد.', 'Bileşen yüklenemedi.'],
  'This figure was deleted.': ['این عدد حذف شده است.', 'Bu sayı silindi.'],
  'Loading widget': ['در حال بارگذاری ویجت', 'Bileşen yükleniyor'],
  'No groups': ['گروهی وجود ندارد', 'Grup yok'],
  Pin: ['سنجاق کردن', 'Sabitle'],
  Shown: ['نمایش داده‌شده', 'Gösterilen', 'in the middle of a ring'],
  Group: ['گروه', 'Grup'],
  Count: ['تعداد', 'Sayı'],
  Total: ['مجموع', 'Toplam'],
  Overall: ['در کل', 'Genel'],
  Bars: ['ستونی', 'Çubuklar'],
  Line: ['خطی', 'Çizgi', 'chart'],
  Area: ['مساحتی', 'Alan', 'chart'],
  Ring: ['حلقه‌ای', 'Halka'],
  Table: ['جدول', 'Tablo'],
  'Chart view': ['نمای نمودار', 'Grafik görünümü'],
  'Export chart data': ['خروجی داده‌های نمودار', 'Grafik verilerini dışa aktar'],
  'Based on your permitted records': ['بر اساس سوابق مجاز شما', 'Görebildiğiniz kayıtlara göre'],
  'Rounded to four decimal places': ['گرد شده تا چهار رقم اعشار', 'Dört ondalık basamağa yuvarlandı'],
  'Totals of each quotation’s current saved version. Older versions and quotations without a saved version are excluded. All statuses includes drafts. This is quoted value.':
    [
      'جمع نسخهٔ ذخیره‌شدهٔ کنونی هر پیش‌فاکتور. نسخه‌های قدیمی‌تر و پیش‌فاکتورهای بدون نسخهٔ ذخیره‌شده حساب نمی‌شوند. همهٔ وضعیت‌ها پیش‌نویس‌ها را هم در بر می‌گیرد. این مبلغ پیشنهادشده است.',
      'Her teklifin güncel kayıtlı sürümünün toplamı. Eski sürümler ve kayıtlı sürümü olmayan teklifler hariçtir. Tüm durumlar taslakları da içerir. Bu, teklif edilen tutardır.',
    ],
  'Deal amount × current stage probability; won uses 100%, lost uses 0%. Choose outcome and dates for the forecast period. Each total and group rounds independently to four decimal places.':
    [
      'مبلغ فرصت فروش × احتمال مرحلهٔ کنونی؛ برنده ۱۰۰٪ و ازدست‌رفته ۰٪ حساب می‌شود. نتیجه و تاریخ‌ها را برای دورهٔ پیش‌بینی انتخاب کنید. هر مجموع و هر گروه جداگانه تا چهار رقم اعشار گرد می‌شود.',
      'Fırsat tutarı × güncel aşamanın olasılığı; kazanılan %100, kaybedilen %0 sayılır. Tahmin dönemi için sonucu ve tarihleri seçin. Her toplam ve grup ayrı ayrı dört ondalık basamağa yuvarlanır.',
    ],
  'Showing the leading groups. The total includes all permitted records.': [
    'گروه‌های اول نمایش داده شده‌اند. مجموع شامل همه سوابق مجاز است.',
    'En büyük gruplar gösteriliyor. Toplama hepsi dahildir.',
  ],
  'Delete widget': ['حذف ویجت', 'Bileşeni sil'],
  'Everybody in the workspace loses it.': [
    'برای همهٔ اعضای ورکاسپیس حذف می‌شود.',
    'Çalışma alanındaki herkes için silinir.',
  ],
  'Closed to you': ['برای شما بسته است', 'Size kapalı'],

  // A new one
  'All tasks': ['همهٔ تسک‌ها', 'Tüm görevler'],
  'Open tasks': ['تسک‌های باز', 'Açık görevler'],
  'Completed tasks': ['تسک‌های انجام‌شده', 'Tamamlanan görevler'],
  'Group by': ['گروه‌بندی بر اساس', 'Gruplama ölçütü'],
  'Show as': ['نمایش به صورت', 'Gösterim biçimi'],
  Number: ['عدد', 'Sayı', 'widget'],
  'Limit to days': ['محدودکردن به روزها', 'Günlerle sınırla'],
  'Any day': ['هر روز', 'Herhangi bir gün'],
  'Creation date': ['تاریخ ایجاد', 'Oluşturulma tarihi'],
  'Completion date': ['تاریخ انجام', 'Tamamlanma tarihi'],
  Until: ['تا تاریخ', 'Bitiş'],
  'What it counts': ['چه چیزی را می‌شمارد', 'Ne sayılsın'],
  Leads: ['سرنخ‌ها', 'Adaylar'],
  Deals: ['فرصت‌های فروش', 'Fırsatlar'],
  Tickets: ['درخواست‌های پشتیبانی', 'Destek talepleri'],
  Quotations: ['پیش‌فاکتورها', 'Teklifler'],
  Measure: ['معیار', 'Ölçü'],
  'Sum of amounts': ['جمع مبلغ‌ها', 'Tutarların toplamı'],
  'Average amount': ['میانگین مبلغ', 'Ortalama tutar'],
  'Smallest amount': ['کمترین مبلغ', 'En küçük tutar'],
  'Largest amount': ['بیشترین مبلغ', 'En büyük tutar'],
  'Forecast: amounts by the chance of their stage': [
    'پیش‌بینی: مبلغ‌ها با احتمال مرحلهٔ آن‌ها',
    'Tahmin: tutarlar aşamalarının olasılığıyla',
  ],
  'These figures are about customers': ['این عددها دربارهٔ مشتریان است', 'Bu sayılar müşterilerle ilgili'],
  'Those who use the CRM see them here.': [
    'کسانی که از بخش مشتریان استفاده می‌کنند آن‌ها را اینجا می‌بینند.',
    'CRM kullananlar bunları burada görür.',
  ],
})
