/*
 * Holds the wording of the template screens and gives components the useText hook to reach it. The
 * English text is itself the key: a component calls t with the English words, and the Persian and
 * Turkish ones are kept beneath them. Changing an English text therefore means changing it in each
 * call as well, down to quotation marks, full stops and the single-character ellipsis. The
 * comments among the entries group them by the place where they are used.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

/**
 * Persian comes first in each entry and Turkish second, and swapping them would show people the
 * wrong language. A third text, as in "of a list" for View, is an English note on the meaning and
 * not a translation. The mark {0} stands for the first value given to t, so "Show all ({0})" with
 * 27 reads "Show all (27)", and translations have to keep it, though it may move within the
 * sentence. Singular and plural are separate entries between which the caller picks: the gallery
 * takes "1 template" for exactly one and "{0} templates" for other counts, including 0.
 */
export const { useText } = defineCopy({
  'There is no such template.': ['چنین الگویی وجود ندارد.', 'Böyle bir şablon yok.'],
  // Choosing one
  Templates: ['قالب‌ها', 'Şablonlar'],
  'Template Center': ['مرکز قالب‌ها', 'Şablon merkezi'],
  'Search templates': ['جستجوی قالب‌ها', 'Şablonlarda ara'],
  'Remove template': ['برداشتن قالب', 'Şablonu kaldır', 'from what is being made'],
  'Browse templates': ['دیدن قالب‌ها', 'Şablonlara göz at'],
  'Show all ({0})': ['نمایش همه ({0})', 'Tümünü göster ({0})'],
  'No matching templates': ['قالبی پیدا نشد', 'Eşleşen şablon yok'],
  Selected: ['انتخاب‌شده', 'Seçilenler'],

  // The page
  'Begin with work that is already laid out, and change whatever you like.': [
    'با کاری آغاز کنید که از پیش چیده شده است و هر چه خواستید تغییر دهید.',
    'Önceden düzenlenmiş bir işle başlayın ve dilediğinizi değiştirin.',
  ],
  Featured: ['برگزیده‌ها', 'Öne çıkanlar'],
  Saved: ['ذخیره‌شده‌ها', 'Kaydedilenler', 'templates'],
  'Work category': ['نوع کار', 'İş türü'],
  'All categories': ['همهٔ دسته‌بندی‌ها', 'Tüm kategoriler'],
  'What it makes': ['چه می‌سازد', 'Ne oluşturur'],
  '1 template': ['۱ قالب', '1 şablon'],
  '{0} templates': ['{0} قالب', '{0} şablon'],
  'There is no saved template yet': ['هنوز قالبی ذخیره نشده است', 'Henüz kayıtlı şablon yok'],
  'Save a task as a template, and it is here for the next one like it.': [
    'تسکی را به‌صورت قالب ذخیره کنید تا برای تسک مشابه بعدی اینجا باشد.',
    'Bir görevi şablon olarak kaydedin; benzer bir sonraki görev için burada olsun.',
  ],
  'The saved templates could not be read.': ['قالب‌های ذخیره‌شده خوانده نشدند.', 'Kayıtlı şablonlar okunamadı.'],
  'Back to templates': ['بازگشت به قالب‌ها', 'Şablonlara dön'],
  'Use this template': ['استفاده از این قالب', 'Bu şablonu kullan'],
  'You can preview this template. Creating it requires edit access.': [
    'می‌توانید این قالب را ببینید. برای ساختن آن دسترسی ویرایش لازم است.',
    'Bu şablonu önizleyebilirsiniz. Oluşturmak için düzenleme erişimi gerekir.',
  ],
  'Switch to the original workspace to use this destination.': [
    'برای استفاده از این مقصد به ورکاسپیس اصلی بروید.',
    'Bunu kullanmak için diğer çalışma alanına geçin.',
  ],
  'Retry loading spaces': ['تلاش دوباره برای خواندن فضاها', 'Alanları yeniden yükle'],
  'An accessible destination space is required.': [
    'یک فضای مقصد که به آن دسترسی دارید لازم است.',
    'Açabildiğiniz bir alan seçin.',
  ],

  // What comes of one
  View: ['نما', 'Görünüm', 'of a list'],
  'What its tasks say': ['تسک‌ها چه می‌گویند', 'Görevlerin açıklamaları'],
  Sprints: ['اسپرینت‌ها', 'Sprintler'],
  'Shared dates; this space keeps its own backlog and goal.': [
    'تاریخ‌های مشترک؛ این فضا بک‌لاگ و هدف خودش را دارد.',
    'Ortak tarihler; bu alan kendi iş listesini ve hedefini korur.',
  ],
  'Independent sprint schedule and backlog.': [
    'زمان‌بندی و بک‌لاگ مستقل اسپرینت.',
    'Bağımsız sprint takvimi ve iş listesi.',
  ],
  'Your space': ['فضای شما', 'Alanınız'],
  'Your workspace': ['ورکاسپیس شما', 'Çalışma alanınız'],
  'Start from scratch': ['شروع از صفر', 'Sıfırdan başla'],
  'Nothing here yet.': ['هنوز چیزی اینجا نیست.', 'Burada henüz bir şey yok.'],
  'Access: you and selected people.': ['دسترسی: شما و افراد انتخاب‌شده.', 'Erişim: siz ve seçilen kişiler.'],
  'Access: workspace members.': ['دسترسی: اعضای ورکاسپیس.', 'Erişim: çalışma alanı üyeleri.'],
  'New list': ['لیست جدید', 'Yeni liste'],
  'Choose your first folder or list in the next step.': [
    'اولین پوشه یا لیست را در گام بعد انتخاب کنید.',
    'İlk klasörünüzü veya listenizi sonraki adımda seçin.',
  ],
  'Your list starts empty, ready for tasks.': [
    'لیست شما خالی و آمادهٔ تسک‌ها آغاز می‌شود.',
    'Listeniz boş ve görevlere hazır başlar.',
  ],
  'This list is ready for its first task': ['این لیست آمادهٔ اولین تسک است', 'Bu liste ilk görevi için hazır'],
  'Browse the preview above. Nothing is created until you save. You can add more lists, views and tasks later.': [
    'پیش‌نمایش بالا را مرور کنید. تا ذخیره نکنید چیزی ساخته نمی‌شود. لیست‌ها، نماها و تسک‌های بیشتر را بعداً هم می‌توانید اضافه کنید.',
    'Yukarıdaki önizlemeye göz atın. Kaydedene kadar hiçbir şey oluşturulmaz. Daha sonra başka listeler, görünümler ve görevler ekleyebilirsiniz.',
  ],

  // Beginning a task with one
  'Task templates': ['قالب‌های تسک', 'Görev şablonları'],
  'Apply to draft': ['اعمال روی پیش‌نویس', 'Taslağa uygula'],
  'Loading saved templates…': ['در حال بارگذاری قالب‌های ذخیره‌شده…', 'Kayıtlı şablonlar yükleniyor…'],

  // Saved ones
  'New template': ['قالب جدید', 'Yeni şablon'],
  'New task template': ['قالب تسک جدید', 'Yeni görev şablonu'],
  'Save as template': ['ذخیره به‌صورت قالب', 'Şablon olarak kaydet'],
  'New tasks begin with this title, description, priority, type and tags. All else stays out of it.': [
    'تسک‌های جدید با همین عنوان، توضیحات، اولویت، نوع و برچسب‌ها آغاز می‌شوند. بقیه در آن نمی‌آید.',
    'Yeni görevler bu başlık, açıklama, öncelik, tür ve etiketlerle başlar. Geri kalanı şablona girmez.',
  ],
  'What it is for': ['کاربرد آن', 'Ne için'],
  Optional: ['اختیاری', 'İsteğe bağlı'],
  Category: ['دسته‌بندی', 'Kategori'],
  'Title of the task': ['عنوان تسک', 'Görevin başlığı'],
  'Description of the task': ['توضیحات تسک', 'Görevin açıklaması'],
  'Share with the workspace': ['اشتراک با ورکاسپیس', 'Çalışma alanıyla paylaş'],
  'Everybody in this workspace can begin tasks with it': [
    'همهٔ اعضای این ورکاسپیس می‌توانند با آن تسک بسازند',
    'Bu çalışma alanındaki herkes görevlere onunla başlayabilir',
  ],
  'Only you see it': ['فقط شما آن را می‌بینید', 'Yalnızca siz görürsünüz'],
  'Template saved': ['قالب ذخیره شد', 'Şablon kaydedildi'],
  'Shared with the workspace': ['مشترک با ورکاسپیس', 'Çalışma alanıyla paylaşılıyor'],
  'Only for you': ['فقط برای شما', 'Yalnızca sizin için'],
  'Not used yet': ['هنوز استفاده نشده است', 'Henüz kullanılmadı'],
  'Used once': ['یک بار استفاده شده', 'Bir kez kullanıldı'],
  'Used {0} times': ['{0} بار استفاده شده', '{0} kez kullanıldı'],
  'last on {0}': ['آخرین بار {0}', 'son olarak {0}'],
  'Delete the template {0}': ['حذف قالب {0}', '{0} şablonunu sil'],
  'Delete the template “{0}”?': ['قالب «{0}» حذف شود؟', '“{0}” şablonu silinsin mi?'],
  'Tasks that were made from it stay.': ['تسک‌هایی که از آن ساخته شده‌اند می‌مانند.', 'Ondan oluşturulan görevler kalır.'],
  'The template was not deleted.': ['قالب حذف نشد.', 'Şablon silinmedi.'],
  'Template deleted': ['قالب حذف شد', 'Şablon silindi'],
})
