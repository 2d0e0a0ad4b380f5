import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Nothing can lie in itself.': ['هیچ چیز نمی‌تواند درون خودش قرار بگیرد.', 'Hiçbir şey kendi içinde yer alamaz.'],
  'Tasks in charts': ['تسک‌ها در نمودار', 'Grafiklerle görevler'],
  Connection: ['اتصال', 'Bağlantı'],
  'Task report': ['گزارش تسک‌ها', 'Görev raporu'],
  // The page
  'Shared with you': ['به اشتراک گذاشته با شما', 'Sizinle paylaşılanlar'],
  Archived: ['بایگانی‌شده', 'Arşivlendi', 'what has happened to it'],
  Private: ['خصوصی', 'Özel'],
  'Workspace spaces': ['فضاهای ورکاسپیس', 'Çalışma alanının alanları'],
  'Organize your work in dedicated spaces': [
    'کارهایتان را در فضاهای جداگانه سامان دهید',
    'İşlerinizi ayrı alanlarda düzenleyin',
  ],
  'Spaces could not be loaded': ['فضاها بارگذاری نشدند', 'Alanlar yüklenemedi'],
  'Create your first space': ['نخستین فضا را بسازید', 'İlk alanınızı oluşturun'],
  'Create your first space to get started': [
    'برای شروع، نخستین فضا را بسازید',
    'Başlamak için ilk alanınızı oluşturun',
  ],
  'Spaces that you may open appear here.': [
    'فضاهایی که اجازهٔ دیدنشان را دارید اینجا می‌آیند.',
    'Açabileceğiniz alanlar burada görünür.',
  ],
  'A space is required to create a list.': ['برای ساختن لیست، فضا لازم است.', 'Liste oluşturmak için bir alan gerekir.'],
  'Deleted items': ['موارد حذف‌شده', 'Silinen öğeler'],
  'Pin {0}': ['سنجاق کردن {0}', '{0} alanını sabitle'],
  'Unpin {0}': ['برداشتن سنجاق {0}', '{0} sabitlemesini kaldır'],
  '{0} actions': ['گزینه‌های {0}', '{0} işlemleri'],

  // The page of a space
  'Space id is missing.': ['شناسهٔ فضا وارد نشده است.', 'Alan kimliği eksik.'],
  'Space not found.': ['فضا پیدا نشد.', 'Alan bulunamadı.'],
  'Folder not found.': ['پوشه پیدا نشد.', 'Klasör bulunamadı.'],
  'Back to the spaces': ['بازگشت به فضاها', 'Alanlara dön'],
  'List actions': ['گزینه‌های لیست', 'Liste işlemleri'],
  'Folder actions': ['گزینه‌های پوشه', 'Klasör işlemleri'],
  'No lists in this folder.': ['لیستی در این پوشه نیست.', 'Bu klasörde liste yok.'],
  'Folders could not be loaded.': ['پوشه‌ها بارگذاری نشدند.', 'Klasörler yüklenemedi.'],
  'Lists could not be loaded.': ['لیست‌ها بارگذاری نشدند.', 'Listeler yüklenemedi.'],
  'Task analytics could not be loaded; folders and lists are still shown.': [
    'آمار تسک‌ها بارگذاری نشد؛ پوشه‌ها و لیست‌ها همچنان نمایش داده می‌شوند.',
    'Görev analizi yüklenemedi; klasörler ve listeler gösterilmeye devam ediyor.',
  ],
  'List creation failed': ['لیست ساخته نشد', 'Liste oluşturulamadı'],
  'Folder creation failed': ['پوشه ساخته نشد', 'Klasör oluşturulamadı'],
  'This space is empty': ['این فضا خالی است', 'Bu alan boş'],
  'Lists hold tasks, and folders keep lists together.': [
    'تسک‌ها در لیست‌ها هستند و پوشه‌ها لیست‌ها را کنار هم نگه می‌دارند.',
    'Görevler listelerde durur, klasörler listeleri bir arada tutar.',
  ],
  '1 task': ['۱ تسک', '1 görev'],
  '{0} tasks': ['{0} تسک', '{0} görev'],
  '1 list': ['۱ لیست', '1 liste'],
  '{0} lists': ['{0} لیست', '{0} liste'],
  '1 open task': ['۱ تسک باز', '1 açık görev'],
  '{0} open tasks': ['{0} تسک باز', '{0} açık görev'],

  'This list is archived and takes no new tasks.': [
    'این لیست بایگانی شده است و تسک تازه نمی‌پذیرد.',
    'Bu liste arşivlendi ve yeni görev kabul etmiyor.',
  ],
  'The folder of this list is archived and takes no new tasks.': [
    'پوشهٔ این لیست بایگانی شده است و تسک تازه نمی‌پذیرد.',
    'Bu listenin klasörü arşivlendi ve yeni görev kabul etmiyor.',
  ],
  'The space of this list is archived and takes no new tasks.': [
    'فضای این لیست بایگانی شده است و تسک تازه نمی‌پذیرد.',
    'Bu listenin alanı arşivlendi ve yeni görev kabul etmiyor.',
  ],
  'Bring back': ['بازگرداندن', 'Geri getir'],
  'The space was not brought back.': ['فضا بازگردانده نشد.', 'Alan geri getirilemedi.'],
  'The folder was not brought back.': ['پوشه بازگردانده نشد.', 'Klasör geri getirilemedi.'],
  'The list was not brought back.': ['لیست بازگردانده نشد.', 'Liste geri getirilemedi.'],

  // The tree
  '{0} menu': ['منوی {0}', '{0} menüsü'],
  'All Tasks': ['همهٔ تسک‌ها', 'Tüm Görevler'],
  'Shared with me': ['اشتراک‌شده با من', 'Benimle paylaşılanlar'],
  'There are no spaces yet.': ['هنوز فضایی نیست.', 'Henüz alan yok.'],
  'Could not load. Retry': ['بارگذاری نشد؛ تلاش دوباره', 'Yüklenemedi. Tekrar dene'],
  'Nothing here yet.': ['هنوز چیزی اینجا نیست.', 'Burada henüz bir şey yok.'],
  'Nothing here yet. Add a list.': [
    'هنوز چیزی اینجا نیست. لیستی اضافه کنید.',
    'Burada henüz bir şey yok. Bir liste ekleyin.',
  ],
  'New list': ['لیست جدید', 'Yeni liste'],
  'Add a list to {0}': ['افزودن لیست به {0}', '{0} alanına liste ekle'],
  'Show hidden spaces': ['نمایش فضاهای پنهان', 'Gizli alanları göster'],
  'Create Space': ['ایجاد فضا', 'Alan oluştur'],
})
