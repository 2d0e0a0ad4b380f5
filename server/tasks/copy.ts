import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  '{0} mentioned you in the task details': [
    '{0} در جزئیات تسک از شما نام برد',
    '{0} görev ayrıntılarında sizden söz etti',
  ],
  '{0} changed status to {1}': ['{0} وضعیت را به {1} تغییر داد', '{0} durumu {1} olarak değiştirdi'],
  '{0} set the due date to {1}': ['{0} سررسید را روی {1} گذاشت', '{0} bitiş tarihini şuna ayarladı: {1}'],
  '{0} removed the due date': ['{0} سررسید را حذف کرد', '{0} bitiş tarihini kaldırdı'],
  '{0} added you as a follower': ['{0} شما را دنبال‌کننده کرد', '{0} sizi takipçi olarak ekledi'],
  '{0} renamed the task': ['{0} نام تسک را تغییر داد', '{0} görevin adını değiştirdi'],
  '{0} changed the description': ['{0} توضیحات را تغییر داد', '{0} açıklamayı değiştirdi'],
  '{0} changed the priority': ['{0} اولویت را تغییر داد', '{0} önceliği değiştirdi'],
  '{0} set the start date to {1}': ['{0} تاریخ شروع را روی {1} گذاشت', '{0} başlangıç tarihini şuna ayarladı: {1}'],
  '{0} removed the start date': ['{0} تاریخ شروع را حذف کرد', '{0} başlangıç tarihini kaldırdı'],
  '{0} changed the assignees': ['{0} مسئول‌ها را تغییر داد', '{0} atananları değiştirdi'],
  '{0} moved the task to another list': ['{0} تسک را به لیست دیگری منتقل کرد', '{0} görevi başka bir listeye taşıdı'],
  '{0} archived it or brought it back': ['{0} آن را بایگانی کرد یا برگرداند', '{0} arşivledi ya da geri getirdi'],
  '{0} changed the action items': ['{0} اقدام‌ها را تغییر داد', '{0} yapılacakları değiştirdi'],
  '{0} changed the files': ['{0} فایل‌ها را تغییر داد', '{0} dosyaları değiştirdi'],
  '{0} changed the labels': ['{0} برچسب‌ها را تغییر داد', '{0} etiketleri değiştirdi'],
  '{0} changed its fields': ['{0} فیلدها را تغییر داد', '{0} alanları değiştirdi'],
  '{0} changed the progress': ['{0} پیشرفت را تغییر داد', '{0} ilerlemeyi değiştirdi'],
  '{0} changed the location': ['{0} مکان را تغییر داد', '{0} konumu değiştirdi'],
  '{0} changed the time estimate': ['{0} برآورد زمان را تغییر داد', '{0} süre tahminini değiştirdi'],
  '{0} assigned this task to you': ['{0} تسک را به شما اختصاص داد', '{0} bu görevi size atadı'],
  '{0} removed you from the assignees': ['{0} شما را از مسئول‌های این تسک حذف کرد', '{0} sizi atananlardan çıkardı'],
  '{0} added this task to {1}': ['{0} این تسک را به {1} اضافه کرد', '{0} bu görevi {1} listesine ekledi'],
  'This list is archived and takes no new tasks.': [
    'این لیست بایگانی شده است و تسک تازه نمی‌پذیرد.',
    'Bu liste arşivlendi ve yeni görev kabul etmiyor.',
  ],
  'The space of this list is archived and takes no new tasks.': [
    'فضای این لیست بایگانی شده است و تسک تازه نمی‌پذیرد.',
    'Bu listenin alanı arşivlendi ve yeni görev kabul etmiyor.',
  ],
  'This task has too many subtasks to copy.': [
    'این تسک برای کپی شدن زیرتسک‌های بیش از حد دارد.',
    'Bu görevin kopyalanamayacak kadar çok alt görevi var.',
  ],
  'A task cannot be merged into itself or into one of its subtasks.': [
    'یک تسک را نمی‌توان با خودش یا با یکی از زیرتسک‌هایش ادغام کرد.',
    'Bir görev kendisiyle veya alt görevlerinden biriyle birleştirilemez.',
  ],
  'This task is closed. Change its status to edit it again.': [
    'این تسک بسته است. برای ویرایش دوباره، وضعیتش را تغییر دهید.',
    'Bu görev kapalı. Yeniden düzenlemek için durumunu değiştirin.',
  ],
  'This task is archived.': ['این تسک بایگانی شده است.', 'Bu görev arşivlendi.'],
})
