/*
 * Holds what the forms, pickers and messages for new work of a record say in other languages. The
 * English text is itself the key, and its translations follow as a pair, first Persian, then
 * Turkish. Components read them with useText. Code that runs outside of rendering, such as the
 * message after something was made, cannot call a hook and uses textIn. One key can serve several
 * places: "Choose a file" names the button, the popover and the search list of FilesField.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

/**
 * A key has to be the same, letter by letter, as the text in the call, so a new wording means
 * changing both. "Create and connect task" belongs to the follow-up dialog and "Create and connect
 * Task" to the general form: two entries that differ in one capital, though their translations are
 * equal. The text on file permissions stands alone and also as the start of a longer key.
 * Translations need not be literal: for those files, both say that only people who have access
 * already can open or see them.
 */
export const { useText, textIn } = defineCopy({
  'A meeting ends within a day.': ['جلسه باید در یک روز پایان یابد.', 'Toplantı bir gün içinde bitmelidir.'],
  'A meeting needs a time.': ['جلسه به زمان نیاز دارد.', 'Toplantının saatini seçin.'],
  'Choose the list in which the task is to lie.': [
    'لیستی را که تسک در آن قرار می‌گیرد انتخاب کنید.',
    'Görevin hangi listeye ekleneceğini seçin.',
  ],
  'Create follow-up task': ['ایجاد تسک پیگیری', 'Takip görevi oluştur'],
  'Create a Task Manager task connected to this record. Choose its destination and the information to share.': [
    'تسکی بسازید که به این پرونده وصل است. بگویید در کدام لیست باشد و چه در آن نوشته شود.',
    'Bu kayda bağlı bir görev oluşturun. Listesini ve neleri paylaşacağını seçin.',
  ],
  'Confirm previous task creation': ['بررسی ساخت تسک قبلی', 'Önceki görevi kontrol et'],
  'Destination list': ['لیست مقصد', 'Hangi listeye'],
  'Task access follows the destination’s permissions. Private customer notes and messages are not copied into the task.':
    [
      'تسک را کسانی می‌بینند که آن لیست را می‌بینند. یادداشت‌ها و پیام‌های خصوصی مشتری در آن کپی نمی‌شود.',
      'Görevi, bu listeyi görebilenler görür. Müşteriyle ilgili özel notlar ve mesajlar göreve kopyalanmaz.',
    ],
  'Task title': ['عنوان تسک', 'Görev başlığı'],
  'Description to share': ['توضیحات', 'Görevde yazacak açıklama'],
  'No priority': ['بدون اولویت', 'Öncelik yok'],
  'Create and connect task': ['ساخت تسک', 'Görevi oluştur ve bağla'],
  'Task created and connected.': ['تسک ساخته و متصل شد.', 'Görev oluşturuldu ve bağlandı.'],
  'Meeting created and connected.': ['جلسه ساخته و متصل شد.', 'Toplantı oluşturuldu ve bağlandı.'],
  'Discard draft': ['دور انداختن پیش‌نویس', 'Taslağı sil'],

  'Review customer recovery': ['پیگیری مشتری ناراضی', 'Müşteriyi geri kazan'],
  'Create one reviewed recovery Task': ['ساخت تسک پیگیری', 'Geri kazanma görevi oluştur'],
  'One original recovery Task is already linked.': ['برای این یک تسک پیگیری هست.', 'Bunun için zaten bir görev var.'],

  'Create Task and meeting': ['ساخت تسک و جلسه', 'Görev ve toplantı oluştur'],
  'Work type': ['نوع کار', 'İş türü'],
  'Description or agenda': ['توضیحات یا دستور جلسه', 'Açıklama veya gündem'],
  'Duration; minutes': ['مدت (دقیقه)', 'Süre (dakika)'],
  'This time has passed.': ['این زمان گذشته است.', 'Bu saat geçti.'],
  'It then stands in the calendar, too.': ['در تقویم هم دیده می‌شود.', 'Takvimde de görünür.'],
  'Invited attendees': ['شرکت‌کنندگان', 'Davetliler'],
  'Existing files': ['فایل‌ها', 'Mevcut dosyalar'],
  'Files are connected with their original permissions. To upload a new attachment, open the original Task after creation.':
    [
      'فایل‌ها را فقط کسانی باز می‌کنند که از پیش به آن‌ها دسترسی دارند. برای افزودن فایل تازه، پس از ساختن، خود تسک را باز کنید.',
      'Dosyaları yalnızca zaten görebilenler görür. Yeni dosya eklemek için görevi oluşturduktan sonra açın.',
    ],
  'Files are connected with their original permissions.': [
    'فایل‌ها را فقط کسانی باز می‌کنند که از پیش به آن‌ها دسترسی دارند.',
    'Dosyaları yalnızca zaten görebilenler görür.',
  ],
  'Choose a file': ['انتخاب فایل', 'Dosya seç'],
  'Search files and documents': ['جستجوی فایل‌ها و سندها', 'Dosya ve belge ara'],
  'No files found': ['فایلی پیدا نشد', 'Dosya bulunamadı'],
  'Follow-up of a meeting; optional': ['پیگیری جلسه (اختیاری)', 'Hangi toplantının devamı (isteğe bağlı)'],
  'No meeting': ['بدون جلسه', 'Toplantı yok'],
  'Search meetings': ['جستجوی جلسه‌ها', 'Toplantı ara'],
  'No meeting fits.': ['جلسه‌ای پیدا نشد.', 'Uygun toplantı yok.'],
  'I approve this follow-up action and its selected assignees.': [
    'این کار و مسئولان آن درست است.',
    'Görevi ve kime verildiğini onaylıyorum.',
  ],
  'Create and connect Task': ['ساخت تسک', 'Görevi oluştur ve bağla'],
  'Create meeting and invitations': ['ساخت جلسه و ارسال دعوت', 'Toplantıyı ve davetleri oluştur'],
})
