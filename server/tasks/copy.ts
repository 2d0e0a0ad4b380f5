import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  '{0} mentioned you in the description': ['{0} در توضیحات از شما نام برد', '{0} açıklamada sizden söz etti'],
  '{0} moved it to {1}': ['{0} وضعیت را به {1} تغییر داد', '{0} şuna taşıdı: {1}'],
  '{0} set the due date to {1}': ['{0} سررسید را روی {1} گذاشت', '{0} bitiş tarihini şuna ayarladı: {1}'],
  '{0} removed the due date': ['{0} سررسید را حذف کرد', '{0} bitiş tarihini kaldırdı'],
  '{0} gave you this task': ['{0} این تسک را به شما سپرد', '{0} bu görevi size verdi'],
  '{0} added this task to {1}': ['{0} این تسک را به {1} اضافه کرد', '{0} bu görevi {1} listesine ekledi'],
  'This list is archived and takes no new tasks.': [
    'این لیست بایگانی شده است و تسک تازه نمی‌پذیرد.',
    'Bu liste arşivlendi ve yeni görev kabul etmiyor.',
  ],
  'This task has too many subtasks to copy.': [
    'این تسک برای کپی شدن زیرتسک‌های بیش از حد دارد.',
    'Bu görevin kopyalanamayacak kadar çok alt görevi var.',
  ],
})
