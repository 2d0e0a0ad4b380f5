/*
 * Holds the words of the simple dashboard in three languages. The English text is the key, and its
 * entry gives the Persian words first and the Turkish ones second. `defineCopy` turns the table
 * into the hook `useText`, and components call the function they get from it with the English key.
 * That key is thus both a wording and a name: whoever rewords it here has to reword it in the
 * calls too.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

/**
 * The order within an entry carries the language, so swapped strings would show Persian readers
 * Turkish. A `{0}` is the place for a value and has to be kept in both translations, though it may
 * move: 'Name of page {0}' has it last, the Turkish text first. `Earlier` and `Later` carry a
 * third string that tells which sense is meant, a place on a page and not a time; the calls still
 * pass the key alone. Some entries are more than labels: 'Open work' or 'Deadlines' become titles
 * of pins by way of `usePinTitles`, and the sentence about another window becomes the message of
 * an error in `useBookAtOpening`.
 */
export const { useText } = defineCopy({
  'There are too many layouts.': ['چیدمان‌ها بیش از اندازه زیادند.', 'Çok fazla düzen var.'],
  Dashboard: ['داشبورد', 'Pano'],
  Overview: ['نمای کلی', 'Genel bakış'],
  Pages: ['صفحه‌ها', 'Sayfalar'],
  'Previous page': ['صفحهٔ قبلی', 'Önceki sayfa'],
  'New page': ['صفحهٔ جدید', 'Yeni sayfa'],
  'Manage pages': ['مدیریت صفحه‌ها', 'Sayfaları yönet'],
  'Your dashboard could not be read.': ['داشبورد شما خوانده نشد.', 'Panonuz okunamadı.'],
  'Nothing here yet': ['هنوز چیزی اینجا نیست', 'Burada henüz bir şey yok'],
  'Put small windows into your apps on this page.': [
    'پنجره‌های کوچکی به برنامه‌هایتان در این صفحه بگذارید.',
    'Uygulamalarınıza açılan küçük pencereleri bu sayfaya koyun.',
  ],

  'The widgets of this page are hidden.': ['ویجت‌های این صفحه پنهان‌اند.', 'Bu sayfanın bileşenleri gizli.'],

  Customize: ['شخصی‌سازی', 'Özelleştir'],
  'Hide widgets': ['پنهان کردن ویجت‌ها', 'Bileşenleri gizle'],
  'Show widgets': ['نمایش ویجت‌ها', 'Bileşenleri göster'],
  'Copy layout link': ['کپی پیوند چیدمان', 'Düzen bağlantısını kopyala'],
  'Link copied. Whoever opens it sees their own work in these widgets.': [
    'پیوند کپی شد. هر کس آن را باز کند، کار خودش را در این ویجت‌ها می‌بیند.',
    'Bağlantı kopyalandı. Açan kişi bu bileşenlerde kendi işini görür.',
  ],
  'The link could not be copied': ['پیوند کپی نشد', 'Bağlantı kopyalanamadı'],
  'These widgets show what only you can see, so there is no link for them.': [
    'این ویجت‌ها چیزی را نشان می‌دهند که فقط شما می‌بینید، پس پیوندی ندارند.',
    'Bu bileşenler yalnızca sizin görebildiğiniz şeyleri gösteriyor, bu yüzden bağlantıları yok.',
  ],

  'Start with': ['شروع با', 'Başlangıç'],
  'Blank page': ['صفحهٔ خالی', 'Boş sayfa'],
  'Choose every widget yourself.': ['همهٔ ویجت‌ها را خودتان برگزینید.', 'Tüm bileşenleri kendiniz seçin.'],
  'My day': ['روز من', 'Günüm'],
  'Tasks, inbox, meetings and a clock.': [
    'تسک‌ها، صندوق ورودی، جلسه‌ها و ساعت.',
    'Görevler, gelen kutusu, toplantılar ve saat.',
  ],
  'Work in figures': ['کار در عددها', 'Sayılarla iş'],
  'Where your tasks stand, and what is late.': [
    'تسک‌های شما در چه مرحله‌ای هستند و چه چیزی عقب افتاده.',
    'Görevlerinizin durumu ve geciken işler.',
  ],
  Planning: ['برنامه‌ریزی', 'Planlama'],
  'Deadlines, late work and what has no date.': [
    'موعدها، کارهای عقب‌افتاده و آنچه تاریخ ندارد.',
    'Son tarihler, geciken işler ve tarihi olmayanlar.',
  ],
  'My team': ['تیم من', 'Ekibim'],
  'Your day, and how much everybody has to do.': [
    'روز شما، و اینکه هر کس چقدر کار دارد.',
    'Gününüz ve herkesin ne kadar işi olduğu.',
  ],
  'Your teams could not be read.': ['تیم‌های شما خوانده نشد.', 'Ekipleriniz okunamadı.'],
  'Shared layout': ['چیدمان هم‌رسانی‌شده', 'Paylaşılan düzen'],
  'It becomes a page of your own, about your own work.': [
    'صفحه‌ای از آنِ شما می‌شود، دربارهٔ کار خودتان.',
    'Kendi işinizle ilgili, size ait bir sayfa olur.',
  ],
  'This link holds no widgets that you can use.': [
    'این پیوند ویجتی ندارد که بتوانید از آن استفاده کنید.',
    'Bu bağlantıda kullanabileceğiniz bir bileşen yok.',
  ],

  'Open work': ['کار باز', 'Açık işler'],
  Unscheduled: ['بدون تاریخ', 'Tarihsiz'],
  Deadlines: ['موعدها', 'Son tarihler'],
  'Team capacity': ['ظرفیت تیم', 'Ekip kapasitesi'],

  'Name of page {0}': ['نام صفحهٔ {0}', '{0}. sayfanın adı'],
  'Earlier · {0}': ['جلوتر · {0}', 'Öne al · {0}'],
  'Later · {0}': ['عقب‌تر · {0}', 'Sona al · {0}'],
  'Remove · {0}': ['برداشتن · {0}', 'Kaldır · {0}'],
  'Its widgets go with it. All work stays where it is.': [
    'ویجت‌هایش هم با آن می‌روند. همهٔ کارها سر جایشان می‌مانند.',
    'Bileşenleri de onunla gider. Tüm işler yerinde kalır.',
  ],
  'Your pages were changed in another window, so this was not saved. Close it, and begin again.': [
    'صفحه‌های شما در پنجرهٔ دیگری تغییر کرده‌اند و این ذخیره نشد. اینجا را ببندید و از نو شروع کنید.',
    'Sayfalarınız başka bir pencerede değiştirildiği için bu kaydedilmedi. Kapatıp yeniden başlayın.',
  ],
  'Your dashboard was not changed': ['داشبورد شما تغییر نکرد', 'Panonuz değiştirilmedi'],

  'Drag a widget to move it, its corner to resize it.': [
    'ویجت را برای جابه‌جایی و گوشه‌اش را برای تغییر اندازه بکشید.',
    'Taşımak için bileşeni, boyutlandırmak için köşesini sürükleyin.',
  ],
  'Reset layout': ['بازنشانی چیدمان', 'Düzeni sıfırla'],
  'Go back to the widgets of the first day?': ['به ویجت‌های روز اول برگردیم؟', 'İlk günkü bileşenlere dönülsün mü?'],
  'Add widget': ['افزودن ویجت', 'Bileşen ekle'],
  Width: ['پهنا', 'Genişlik'],
  Height: ['بلندا', 'Yükseklik'],
  Earlier: ['جلوتر', 'Öne al', 'its place on a page'],
  Later: ['عقب‌تر', 'Sona al', 'its place on a page'],
  'This already stands on the page.': ['این از پیش در صفحه هست.', 'Bu zaten sayfada var.'],

  'All apps': ['همهٔ برنامه‌ها', 'Tüm uygulamalar'],
  Charts: ['نمودارها', 'Grafikler'],
  'Charts and reports that you have already': [
    'نمودارها و گزارش‌هایی که از پیش دارید',
    'Zaten sahip olduğunuz grafik ve raporlar',
  ],
  'No widget fits. Try another word.': [
    'ویجتی پیدا نشد. واژهٔ دیگری را امتحان کنید.',
    'Uygun bileşen yok. Başka bir kelime deneyin.',
  ],
  'Add · {0}': ['افزودن · {0}', 'Ekle · {0}'],
  'Already there · {0}': ['از پیش هست · {0}', 'Zaten var · {0}'],
  'Add to': ['افزودن به', 'Şuraya ekle'],
  'Add a widget here': ['افزودن ویجت در اینجا', 'Buraya bileşen ekle'],
})
