import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Task sections': ['بخش‌های تسک', 'Görev bölümleri'],
  Overview: ['نمای کلی', 'Genel bakış'],
  Details: ['جزئیات', 'Ayrıntılar'],
  Subtasks: ['زیرتسک‌ها', 'Alt görevler'],
  'Action items': ['اقدام‌ها', 'Yapılacaklar'],
  Activity: ['فعالیت', 'Etkinlik'],
  Title: ['عنوان', 'Başlık'],
  Status: ['وضعیت', 'Durum'],
  Priority: ['اولویت', 'Öncelik'],
  Assignees: ['مسئولان', 'Atananlar'],
  'Due date': ['سررسید', 'Bitiş tarihi'],
  'Start date': ['تاریخ شروع', 'Başlangıç tarihi'],
  Labels: ['برچسب‌ها', 'Etiketler'],
  Type: ['نوع', 'Tür'],
  'All properties': ['همهٔ ویژگی‌ها', 'Tüm özellikler'],
  'Fewer properties': ['ویژگی‌های کمتر', 'Daha az özellik'],
  Clear: ['پاک کردن', 'Temizle'],
  Description: ['توضیحات', 'Açıklama'],
  'Add a description…': ['توضیحی بنویسید…', 'Açıklama ekleyin…'],

  'More actions': ['کارهای بیشتر', 'Diğer işlemler'],
  Created: ['ساخته‌شده در', 'Oluşturulma:'],
  'Copy task code': ['کپی کد تسک', 'Görev kodunu kopyala'],
  'Task code copied': ['کد تسک کپی شد', 'Görev kodu kopyalandı'],
  'The task code was not copied.': ['کد تسک کپی نشد.', 'Görev kodu kopyalanamadı.'],
  'Side panel': ['پنل کناری', 'Yan panel'],
  'Pop-up': ['پنجره', 'Açılır pencere'],
  'Move the panel to the other side': ['بردن پنل به سمت دیگر', 'Paneli diğer tarafa taşı'],
  'Full screen': ['تمام‌صفحه', 'Tam ekran'],

  'Edit access could not be verified.': ['بررسی دسترسی ویرایش انجام نشد.', 'Düzenleme yetkisi doğrulanamadı.'],
  'Only a part of this task could be loaded.': [
    'فقط بخشی از این تسک بارگذاری شد.',
    'Bu görevin yalnızca bir kısmı yüklenebildi.',
  ],
  'View-only access': ['دسترسی فقط مشاهده', 'Yalnızca görüntüleme yetkisi'],
  'You can read this task, but not change this.': [
    'می‌توانید این تسک را بخوانید، اما نمی‌توانید این بخش را تغییر دهید.',
    'Bu görevi okuyabilirsiniz, ancak bunu değiştiremezsiniz.',
  ],
  'This task is closed. Change its status to edit it again.': [
    'این تسک بسته است. برای ویرایش دوباره، وضعیتش را تغییر دهید.',
    'Bu görev kapalı. Yeniden düzenlemek için durumunu değiştirin.',
  ],
  'Change not saved': ['تغییر ذخیره نشد', 'Değişiklik kaydedilmedi'],
})
