import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  'A meeting ends within a day.': ['جلسه باید در یک روز پایان یابد.', 'Toplantı bir gün içinde bitmelidir.'],
  'A meeting needs a time.': ['جلسه به زمان نیاز دارد.', 'Toplantının bir zamanı olmalı.'],
  'Choose the list in which the task is to lie.': [
    'لیستی را که تسک در آن قرار می‌گیرد انتخاب کنید.',
    'Görevin yer alacağı listeyi seçin.',
  ],
  'Create follow-up task': ['ایجاد تسک پیگیری', 'Takip görevi oluştur'],
  'Create a Task Manager task connected to this record. Choose its destination and the information to share.': [
    'تسکی متصل به این پرونده در مدیریت تسک‌ها بسازید. مقصد و اطلاعات قابل اشتراک را انتخاب کنید.',
    'Görev yöneticisinde bu kayda bağlı bir görev oluşturun. Hedefini ve paylaşılacak bilgileri seçin.',
  ],
  'Confirm previous task creation': ['بررسی ایجاد تسک قبلی', 'Önceki görev oluşturmayı doğrula'],
  'Destination list': ['لیست مقصد', 'Hedef liste'],
  'Task access follows the destination’s permissions. Private customer notes and messages are not copied into the task.':
    [
      'دسترسی تسک تابع مجوزهای مقصد است. یادداشت‌ها و پیام‌های خصوصی مشتری در تسک کپی نمی‌شوند.',
      'Göreve erişim hedefin izinlerine bağlıdır. Özel müşteri notları ve mesajları göreve kopyalanmaz.',
    ],
  'Task title': ['عنوان تسک', 'Görev başlığı'],
  'Description to share': ['توضیحات قابل اشتراک', 'Paylaşılacak açıklama'],
  'No priority': ['بدون اولویت', 'Öncelik yok'],
  'Create and connect task': ['ساخت و اتصال تسک', 'Görevi oluştur ve bağla'],
  'Task created and connected.': ['تسک ساخته و متصل شد.', 'Görev oluşturuldu ve bağlandı.'],
  'Meeting created and connected.': ['جلسه ساخته و متصل شد.', 'Toplantı oluşturuldu ve bağlandı.'],
  'Discard draft': ['دور انداختن پیش‌نویس', 'Taslağı at'],

  'Review customer recovery': ['بررسی بازیابی مشتری', 'Müşteriyi geri kazanmayı incele'],
  'Create one reviewed recovery Task': ['ایجاد تسک بازیابی', 'Geri kazanma görevi oluştur'],
  'One original recovery Task is already linked.': [
    'یک تسک بازیابی از پیش متصل است.',
    'Bir geri kazanma görevi zaten bağlı.',
  ],

  'Create Task and meeting': ['ایجاد تسک و جلسه', 'Görev ve toplantı oluştur'],
  'Work type': ['نوع کار', 'İş türü'],
  'Description or agenda': ['توضیحات یا دستور جلسه', 'Açıklama veya gündem'],
  'Duration; minutes': ['مدت؛ دقیقه', 'Süre; dakika'],
  'This time has passed.': ['این زمان گذشته است.', 'Bu saat geçti.'],
  'It then stands in the calendar, too.': ['آنگاه در تقویم هم دیده می‌شود.', 'O zaman takvimde de görünür.'],
  'Invited attendees': ['شرکت‌کنندگان دعوت‌شده', 'Davet edilenler'],
  'Existing files': ['فایل‌های موجود', 'Mevcut dosyalar'],
  'Files are connected with their original permissions. To upload a new attachment, open the original Task after creation.':
    [
      'فایل‌ها با مجوز اصلی متصل می‌شوند. برای بارگذاری ضمیمه تازه، تسک اصلی را پس از ایجاد باز کنید.',
      'Dosyalar özgün izinleriyle bağlanır. Yeni bir ek yüklemek için oluşturduktan sonra görevi açın.',
    ],
  'Files are connected with their original permissions.': [
    'فایل‌ها با مجوز اصلی متصل می‌شوند.',
    'Dosyalar özgün izinleriyle bağlanır.',
  ],
  'Choose a file': ['انتخاب فایل', 'Dosya seç'],
  'Search files and documents': ['جستجوی فایل‌ها و سندها', 'Dosya ve belge ara'],
  'No files found': ['فایلی پیدا نشد', 'Dosya bulunamadı'],
  'Follow-up of a meeting; optional': ['پیگیری جلسه؛ اختیاری', 'Bir toplantının takibi; isteğe bağlı'],
  'No meeting': ['بدون جلسه', 'Toplantı yok'],
  'Search meetings': ['جستجوی جلسه‌ها', 'Toplantı ara'],
  'No meeting fits.': ['جلسه‌ای پیدا نشد.', 'Uygun toplantı yok.'],
  'I approve this follow-up action and its selected assignees.': [
    'این اقدام پیگیری و مسئولان انتخاب‌شده‌اش را تأیید می‌کنم.',
    'Bu takip işini ve seçilen atananlarını onaylıyorum.',
  ],
  'Create and connect Task': ['ساخت و اتصال تسک', 'Görevi oluştur ve bağla'],
  'Create meeting and invitations': ['ساخت جلسه و دعوت‌ها', 'Toplantıyı ve davetleri oluştur'],
})
