/*
 * Holds the translations for the parts of an open task and hands them out through one `useText`
 * hook. A component passes the English text to the returned function, so that text is both the key
 * and the source wording.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Task sections': ['بخش‌های تسک', 'Görev bölümleri'],
  Overview: ['نمای کلی', 'Genel bakış'],
  Subtasks: ['زیرتسک‌ها', 'Alt görevler'],
  'Action items': ['اقدام‌ها', 'Yapılacaklar'],
  'Time log': ['زمان کار', 'Süre kaydı'],
  'All properties': ['همهٔ ویژگی‌ها', 'Tüm özellikler'],
  'Fewer properties': ['ویژگی‌های کمتر', 'Daha az özellik'],
  'Add a description…': ['توضیحی بنویسید…', 'Açıklama ekleyin…'],

  Created: ['تاریخ ایجاد', 'Oluşturulma'],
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
  'Change status': ['تغییر وضعیت', 'Durumu değiştir'],
  'This task is closed. Change its status to edit it again.': [
    'این تسک بسته است. برای ویرایش دوباره، وضعیتش را تغییر دهید.',
    'Bu görev kapalı. Yeniden düzenlemek için durumunu değiştirin.',
  ],
  'This task is archived.': ['این تسک بایگانی شده است.', 'Bu görev arşivlendi.'],
  'We could not find this task. It may have been deleted, moved, or you may not have access.': [
    'این تسک پیدا نشد. شاید حذف یا جابه‌جا شده باشد، یا به آن دسترسی نداشته باشید.',
    'Bu görev bulunamadı. Silinmiş veya taşınmış olabilir ya da erişiminiz olmayabilir.',
  ],
  'Bring back': ['بازگرداندن', 'Geri getir'],
  'Change not saved': ['تغییر ذخیره نشد', 'Değişiklik kaydedilmedi'],
  'Task update failed': ['به‌روزرسانی تسک انجام نشد', 'Görev güncellenemedi'],
  'Could not update task tags': ['به‌روزرسانی برچسب‌های تسک انجام نشد', 'Görev etiketleri güncellenemedi'],
  'The selected status was not saved.': ['وضعیت انتخاب‌شده ذخیره نشد.', 'Seçilen durum kaydedilmedi.'],
  'I do it today': ['امروز انجامش می‌دهم', 'Bugün ben yaparım'],
  'Remind me tomorrow': ['فردا یادآوری کن', 'Yarın hatırlat'],
  'You will be reminded tomorrow at 8.': ['فردا ساعت ۸ به شما یادآوری می‌شود.', 'Yarın saat 8’de hatırlatılacak.'],
  'Could not update task': ['تسک به‌روز نشد', 'Görev güncellenemedi'],
  'Could not create reminder': ['یادآوری ساخته نشد', 'Hatırlatıcı oluşturulamadı'],
})
