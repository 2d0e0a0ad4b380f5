import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Nothing here yet: {0}': ['هنوز چیزی اینجا نیست: {0}', 'Burada henüz bir şey yok: {0}'],
  'Only a lead can become a deal.': [
    'فقط یک سرنخ می‌تواند به فرصت فروش تبدیل شود.',
    'Yalnızca bir aday fırsata dönüşebilir.',
  ],
  'Checking current access': ['بررسی دسترسی فعلی', 'Geçerli erişim denetleniyor'],
  'Checking access and the current version…': [
    'در حال بررسی دسترسی و نسخه فعلی…',
    'Erişim ve güncel sürüm denetleniyor…',
  ],
  'Customer activity': ['فعالیت‌های مشتری', 'Müşteri etkinliği'],
  Overview: ['نمای کلی', 'Genel bakış'],
  'Private notes': ['یادداشت‌های خصوصی', 'Özel notlar'],
  'No accessible activity to show.': ['فعالیت مجازی برای نمایش نیست.', 'Gösterilecek erişilebilir etkinlik yok.'],
  'Older activity': ['فعالیت‌های قدیمی‌تر', 'Daha eski etkinlik'],
  'This is not here': ['این مورد اینجا نیست', 'Bu öğe burada değil'],
  'This was archived. What you have typed is kept, and can be saved once it is restored.': [
    'این مورد بایگانی شد. آنچه نوشته‌اید می‌ماند و پس از بازیابی ذخیره می‌شود.',
    'Bu öğe arşivlendi. Yazdıklarınız korunur ve geri yüklenince kaydedilebilir.',
  ],
  'This was deleted, or you may not see it any more. Copy what you have typed before you close it.': [
    'این مورد حذف شده است، یا دیگر اجازهٔ دیدنش را ندارید. پیش از بستن، نوشته‌های خود را کپی کنید.',
    'Bu öğe silinmiş olabilir ya da artık görme izniniz yok. Kapatmadan önce yazdıklarınızı kopyalayın.',
  ],
  'This could not be loaded': ['بارگذاری نشد', 'Yüklenemedi'],
  'Back to the list': ['بازگشت به فهرست', 'Listeye dön'],
  'Set up the CRM': ['راه‌اندازی مدیریت مشتریان', 'CRM’i kur'],
  'Deals need a sales pipeline first.': [
    'برای فرصت فروش، ابتدا یک مسیر فروش لازم است.',
    'Fırsatlar için önce bir satış süreci gerekir.',
  ],
  'Tickets need a support queue first.': [
    'برای درخواست پشتیبانی، ابتدا یک صف پشتیبانی لازم است.',
    'Destek talepleri için önce bir destek kuyruğu gerekir.',
  ],
  'Original record type': ['نوع پرونده اصلی', 'Asıl kayıt türü'],
  'Original record': ['پرونده اصلی', 'Asıl kayıt'],
  'Choose an original record': ['انتخاب پرونده اصلی', 'Asıl kaydı seçin'],
  'Search records': ['جست‌وجوی پرونده‌ها', 'Kayıtları ara'],
  'No matching records.': ['پرونده‌ای پیدا نشد.', 'Eşleşen kayıt yok.'],
  Leads: ['سرنخ‌ها', 'Adaylar'],
  Deals: ['فرصت‌های فروش', 'Fırsatlar'],
  Tickets: ['درخواست‌های پشتیبانی', 'Destek talepleri'],
  Quotations: ['پیش‌فاکتورها', 'Teklifler'],
  '“{0}” is won': ['«{0}» برنده شد', '“{0}” kazanıldı'],
  '“{0}” is lost': ['«{0}» از دست رفت', '“{0}” kaybedildi'],
  'Why was it lost?': ['چرا از دست رفت؟', 'Neden kaybedildi?'],
  'Your colleagues have no access to the CRM yet. Their role allows it.': [
    'همکاران شما هنوز به مدیریت مشتریان دسترسی ندارند. نقش آن‌ها این اجازه را می‌دهد.',
    'İş arkadaşlarınızın henüz CRM erişimi yok. Bu izni rolleri verir.',
  ],
  'Your colleagues have no access to the CRM yet. Whoever manages roles gives it to them.': [
    'همکاران شما هنوز به مدیریت مشتریان دسترسی ندارند. کسی که نقش‌ها را مدیریت می‌کند آن را می‌دهد.',
    'İş arkadaşlarınızın henüz CRM erişimi yok. Rolleri yöneten kişi bu erişimi verir.',
  ],
  'Open roles': ['باز کردن نقش‌ها', 'Rolleri aç'],
})
