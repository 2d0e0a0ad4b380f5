import { createText } from '#common/core/text/createText.ts'

/** What follows the name of whoever did it: "Ada added 2 attachments". */
export const activityIn = createText({
  'updated the attachments': ['پیوست‌ها را به‌روزرسانی کرد', 'ekleri güncelledi'],
  'added {0} attachment{1}': ['{0} پیوست اضافه کرد', '{0} ek ekledi'],
  'removed {0} attachment{1}': ['{0} پیوست را حذف کرد', '{0} eki kaldırdı'],
  'updated {0} attachment{1}': ['{0} پیوست را به‌روزرسانی کرد', '{0} eki güncelledi'],

  'cleared the description': ['توضیحات را پاک کرد', 'açıklamayı temizledi'],
  'updated the description': ['توضیحات را به‌روزرسانی کرد', 'açıklamayı güncelledi'],
  'updated the checklist': ['چک‌لیست را به‌روزرسانی کرد', 'kontrol listesini güncelledi'],
  'updated the checklist ({0} item{1})': [
    'چک‌لیست را به‌روزرسانی کرد ({0} مورد)',
    'kontrol listesini güncelledi ({0} öğe)',
  ],
  'changed task relationships': ['ارتباط‌های تسک را تغییر داد', 'görev ilişkilerini değiştirdi'],
  'changed linked tasks': ['تسک‌های مرتبط را تغییر داد', 'bağlantılı görevleri değiştirdi'],
  'changed custom fields': ['فیلدهای سفارشی را تغییر داد', 'ek alanları değiştirdi'],
  'updated the recurrence': ['تکرار تسک را به‌روزرسانی کرد', 'yinelemeyi güncelledi'],
  'updated task dependencies': ['وابستگی‌های تسک را به‌روزرسانی کرد', 'görev bağımlılıklarını güncelledi'],

  'changed the task assignees': ['مسئولان تسک را تغییر داد', 'görevin atananlarını değiştirdi'],
  'assigned this task to {0}': ['این تسک را به {0} اختصاص داد', 'bu görevi atadı: {0}'],
  'removed {0} from this task': ['{0} را از مسئولان این تسک حذف کرد', 'görevin atananlarından çıkardı: {0}'],
  'changed the task followers': ['دنبال‌کنندگان تسک را تغییر داد', 'görevin takipçilerini değiştirdi'],
  'added {0} to followers': ['{0} را به دنبال‌کنندگان اضافه کرد', 'takipçilere ekledi: {0}'],
  'removed {0} from followers': ['{0} را از دنبال‌کنندگان حذف کرد', 'takipçilerden çıkardı: {0}'],
  'changed the task tags': ['برچسب‌های تسک را تغییر داد', 'görevin etiketlerini değiştirdi'],
  'added tag {0}': ['برچسب {0} را اضافه کرد', 'etiket ekledi: {0}'],
  'added tags {0}': ['برچسب‌های {0} را اضافه کرد', 'etiketleri ekledi: {0}'],
  'removed tag {0}': ['برچسب {0} را حذف کرد', 'etiketi kaldırdı: {0}'],
  'removed tags {0}': ['برچسب‌های {0} را حذف کرد', 'etiketleri kaldırdı: {0}'],
  you: ['شما', 'siz'],
})

export const noticeIn = createText({
  'Voice message': ['پیام صوتی', 'Sesli mesaj'],
  'Sent a photo': ['یک عکس فرستاد', 'Fotoğraf gönderdi'],
  'Sent a video': ['یک ویدیو فرستاد', 'Video gönderdi'],
  'Shared {0}': ['{0} را به اشتراک گذاشت', 'Paylaştı: {0}'],
  '{0} requested leave': ['{0} درخواست مرخصی داد', '{0} izin istedi'],
  '{0} cancelled a leave request': ['{0} درخواست مرخصی را لغو کرد', '{0} izin talebini iptal etti'],
  'Your leave was approved': ['مرخصی شما تأیید شد', 'İzniniz onaylandı'],
  'Your leave was declined': ['درخواست مرخصی شما رد شد', 'İzin talebiniz reddedildi'],
  Someone: ['یک نفر', 'Birisi'],

  'Daily leave': ['مرخصی روزانه', 'Günlük izin'],
  'Leave on {0}': ['مرخصی در {0}', '{0} günü izin'],
  'Leave on {0} and {1}': ['مرخصی در {0} و {1}', '{0} ve {1} günleri izin'],
  'Leave from {0} to {1}': ['مرخصی از {0} تا {1}', '{0} – {1} arası izin'],
  'From {0} to {1} on {2}': ['از {0} تا {1} در {2}', '{2} günü {0} – {1}'],
  'From {0} on {1} to {2} on {3}': ['از {0} در {1} تا {2} در {3}', '{1} {0} – {3} {2}'],
})
