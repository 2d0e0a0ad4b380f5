/*
 * Holds the texts that the shared parts of the record pages show, in three languages. The English
 * text is itself the key, followed by its Persian and then its Turkish form. Components such as
 * `ReplacedMark`, `WaitingEditor` and `WithEmptyBlocks` take `useText` from here and pass the
 * English text to `t`. `RecoveryTaskFollowup` takes its `useText` from the copy of the `work`
 * folder instead, so its texts do not belong here.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

/**
 * A key has to match the text in its call letter for letter, down to the single character `…` at
 * the end of "Checking access and the current version…"; whoever rewords one changes both. The
 * order within an entry counts, since nothing but the position tells Persian from Turkish. `{0}`
 * is filled by the caller and has to stay in each translation: with "Files, Surveys" the line
 * reads "Nothing here yet: Files, Surveys". Quotation marks around `{0}` belong to the text and
 * differ by language, so a caller passes the bare title. The third text of "Another was accepted"
 * is no translation, but names what "another" is.
 */
export const { useText } = defineCopy({
  Amended: ['اصلاح‌شده', 'Yerine yenisi geçti'],
  'Another was accepted': ['پیش‌فاکتور دیگری پذیرفته شد', 'Başka teklif kabul edildi', 'quotation'],
  'Nothing here yet: {0}': ['هنوز چیزی اینجا نیست: {0}', 'Burada henüz bir şey yok: {0}'],
  'Only a lead can become a deal.': [
    'فقط یک سرنخ می‌تواند به فرصت فروش تبدیل شود.',
    'Yalnızca bir aday fırsata dönüşebilir.',
  ],
  'Checking current access': ['بررسی دسترسی فعلی', 'Erişim kontrol ediliyor'],
  'Checking access and the current version…': [
    'در حال بررسی دسترسی و نسخه فعلی…',
    'Erişim ve son değişiklikler kontrol ediliyor…',
  ],
  'Customer activity': ['فعالیت‌های مشتری', 'Müşteriyle neler oldu'],
  Overview: ['نمای کلی', 'Genel bakış'],
  'Private notes': ['یادداشت‌های خصوصی', 'Özel notlar'],
  'No accessible activity to show.': ['فعالیتی برای نمایش نیست.', 'Gösterilecek bir şey yok.'],
  'Older activity': ['فعالیت‌های قدیمی‌تر', 'Daha eskiler'],
  'This is not here': ['این مورد اینجا نیست', 'Burada böyle bir şey yok'],
  'This was archived. What you have typed is kept, and can be saved once it is restored.': [
    'این مورد بایگانی شد. آنچه نوشته‌اید می‌ماند و پس از بازگرداندن ذخیره می‌شود.',
    'Bu kayıt arşivlendi. Yazdıklarınız duruyor; kayıt geri yüklenince kaydedebilirsiniz.',
  ],
  'This was deleted, or you may not see it any more. Copy what you have typed before you close it.': [
    'این مورد حذف شده است یا دیگر اجازهٔ دیدنش را ندارید. پیش از بستن، نوشته‌های خود را کپی کنید.',
    'Bu kayıt silinmiş ya da size kapatılmış. Kapatmadan önce yazdıklarınızı kopyalayın.',
  ],
  'Somebody has changed this while you were writing. Your words are kept; saving puts them in place of these:': [
    'هنگام نوشتن شما، کس دیگری این را تغییر داده است. نوشتهٔ شما نگه داشته شده و با ذخیره جای این مقدارها را می‌گیرد:',
    'Siz yazarken başka biri bunu değiştirdi. Yazdıklarınız duruyor; kaydederseniz şunların yerini alır:',
  ],
  'Use this': ['استفاده از این', 'Bunu kullan'],
  empty: ['خالی', 'boş'],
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
  'Original record type': ['نوع پرونده اصلی', 'Kayıt türü'],
  'Original record': ['پرونده اصلی', 'Kayıt'],
  'Choose an original record': ['انتخاب پرونده اصلی', 'Kayıt seçin'],
  'Search records': ['جست‌وجوی پرونده‌ها', 'Kayıt ara'],
  'No matching records.': ['پرونده‌ای پیدا نشد.', 'Uyan kayıt yok.'],
  Leads: ['سرنخ‌ها', 'Adaylar'],
  Deals: ['فرصت‌های فروش', 'Fırsatlar'],
  Tickets: ['درخواست‌های پشتیبانی', 'Destek talepleri'],
  Quotations: ['پیش‌فاکتورها', 'Teklifler'],
  '“{0}” is won': ['«{0}» موفق شد', '“{0}” kazanıldı'],
  '“{0}” is lost': ['«{0}» از دست رفت', '“{0}” kaybedildi'],
  'Why was it lost?': ['چرا از دست رفت؟', 'Neden kaybedildi?'],
  'Your colleagues have no access to the CRM yet. Their role allows it.': [
    'همکاران شما هنوز به مدیریت مشتریان دسترسی ندارند. نقش آن‌ها این اجازه را می‌دهد.',
    'İş arkadaşlarınız henüz CRM’i göremiyor. Bunun için rollerini değiştirin.',
  ],
  'Your colleagues have no access to the CRM yet. Whoever manages roles gives it to them.': [
    'همکاران شما هنوز به مدیریت مشتریان دسترسی ندارند. کسی که نقش‌ها را مدیریت می‌کند آن را می‌دهد.',
    'İş arkadaşlarınız henüz CRM’i göremiyor. Rolleri yöneten kişi onlara izin verebilir.',
  ],
  'Open roles': ['باز کردن نقش‌ها', 'Rolleri aç'],
})
