import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Relationships: ['ارتباط‌ها', 'İlişkiler'],
  'Linked tasks could not be loaded.': ['تسک‌های پیوندخورده بارگذاری نشدند.', 'Bağlı görevler yüklenemedi.'],
  'Link a task': ['پیوند دادن تسک', 'Görev bağla'],
  'Related to': ['مرتبط با', 'İlgili'],
  'Waiting on': ['در انتظار', 'Beklenen'],
  Blocking: ['مانعِ', 'Engellenen'],
  'Both tasks belong together.': ['این دو تسک به هم مربوط‌اند.', 'İki görev birbiriyle ilgili.'],
  'This task waits until the other one is done.': [
    'این تسک تا پایان آن یکی صبر می‌کند.',
    'Bu görev diğerinin bitmesini bekler.',
  ],
  'The other task waits until this one is done.': [
    'آن تسک تا پایان این یکی صبر می‌کند.',
    'Diğer görev bunun bitmesini bekler.',
  ],
  'Already linked': ['از پیش پیوند خورده', 'Zaten bağlı'],
  'Kind of link': ['نوع پیوند', 'Bağlantı türü'],
  'Untitled task': ['تسک بدون عنوان', 'Adsız görev'],
  'The tasks were not linked': ['تسک‌ها پیوند نخوردند', 'Görevler bağlanamadı'],
  'The link was not removed': ['پیوند حذف نشد', 'Bağlantı kaldırılamadı'],
  'Remove the link to {0}': ['حذف پیوند با {0}', '{0} bağlantısını kaldır'],

  'Task dependencies': ['وابستگی‌های تسک', 'Görev bağımlılıkları'],
  'This task is waiting on another task; its due date may be at risk.': [
    'این تسک منتظر تسک دیگری است و شاید به سررسیدش نرسد.',
    'Bu görev başka bir görevi bekliyor; bitiş tarihi riskte olabilir.',
  ],
  'This task waits until the tasks below are completed.': [
    'این تسک تا پایان تسک‌های زیر صبر می‌کند.',
    'Bu görev aşağıdaki görevler tamamlanana kadar bekler.',
  ],
  'This task waits for one that you can’t see.': [
    'این تسک منتظر تسکی است که شما نمی‌توانید ببینید.',
    'Bu görev, göremediğiniz bir görevi bekliyor.',
  ],
  'This task is not waiting on another task.': [
    'این تسک منتظر تسک دیگری نیست.',
    'Bu görev başka bir görevi beklemiyor.',
  ],
  'Add a task this task is waiting on': ['افزودن تسکی که این تسک منتظر آن است', 'Bu görevin beklediği bir görev ekle'],
  'Search by task number or title...': ['جستجو با شماره یا عنوان تسک…', 'Görev numarası veya başlıkla ara...'],
  'The tasks below wait until this task is completed.': [
    'تسک‌های زیر تا پایان این تسک صبر می‌کنند.',
    'Aşağıdaki görevler bu görev tamamlanana kadar bekler.',
  ],
  'This task is not blocking another task.': [
    'این تسک مانع تسک دیگری نیست.',
    'Bu görev başka bir görevi engellemiyor.',
  ],
  'Remove dependency': ['حذف وابستگی', 'Bağımlılığı kaldır'],
  'Dependency added': ['وابستگی افزوده شد', 'Bağımlılık eklendi'],
  'This task now waits on that blocker.': ['این تسک حالا منتظر آن تسک است.', 'Bu görev artık o görevi bekliyor.'],
  'Dependency failed': ['وابستگی افزوده نشد', 'Bağımlılık eklenemedi'],

  'Task location': ['مسیر تسک', 'Görev konumu'],
  'You have been let in': ['به شما اجازهٔ ورود داده شد', 'Size erişim verildi'],
  'This task was deleted': ['این تسک حذف شد', 'Bu görev silindi'],
  '“{0}” was deleted just now. It can be restored from Deleted items.': [
    '«{0}» همین حالا حذف شد. از موارد حذف‌شده می‌توان آن را بازگرداند.',
    '“{0}” az önce silindi. Silinen öğelerden geri yüklenebilir.',
  ],
  'Task not found': ['تسک پیدا نشد', 'Görev bulunamadı'],
  'We could not find this task. It may have been deleted, moved, or you may not have access.': [
    'این تسک پیدا نشد. شاید حذف یا جابه‌جا شده باشد، یا به آن دسترسی نداشته باشید.',
    'Bu görev bulunamadı. Silinmiş veya taşınmış olabilir ya da erişiminiz olmayabilir.',
  ],
  'This task link is missing the information needed to open it.': [
    'این پیوند اطلاعات لازم برای باز کردن تسک را ندارد.',
    'Bu görev bağlantısında açmak için gereken bilgi eksik.',
  ],

  Favorites: ['محبوب‌ها', 'Favoriler'],
  'Remove {0} from favorites': ['برداشتن {0} از محبوب‌ها', '{0} görevini favorilerden çıkar'],
  Pinned: ['سنجاق‌شده', 'Sabitlenenler'],
  Pin: ['سنجاق کردن', 'Sabitle'],
  Unpin: ['برداشتن سنجاق', 'Sabitlemeyi kaldır'],
  'Unpin {0}': ['برداشتن سنجاق {0}', '{0} sabitlemesini kaldır'],
  'Task pinned': ['تسک سنجاق شد', 'Görev sabitlendi'],
  'Task unpinned': ['سنجاق تسک برداشته شد', 'Görevin sabitlemesi kaldırıldı'],

  Blocked: ['مسدود', 'Engellendi'],
  'Waiting on:': ['در انتظار:', 'Beklenen:'],
})
