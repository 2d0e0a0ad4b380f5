import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Imported tasks': ['تسک‌های درون‌ریزی‌شده', 'İçe aktarılan görevler'],
  'Another import is running in this workspace. Please wait for its end.': [
    'درون‌ریزی دیگری در این ورکاسپیس در جریان است. لطفاً تا پایان آن صبر کنید.',
    'Bu çalışma alanında başka bir içe aktarma sürüyor. Lütfen bitmesini bekleyin.',
  ],
  'The file has changed on its way. Please choose it again.': [
    'پرونده در راه تغییر کرده است. لطفاً دوباره آن را انتخاب کنید.',
    'Dosya yolda değişti. Lütfen yeniden seçin.',
  ],
  'This task is not here, so it could not be deleted.': [
    'این تسک اینجا نیست، پس حذف نشد.',
    'Bu görev burada değil, bu yüzden silinemedi.',
  ],
  'This does not fit its field, and was left out of the task.': [
    'این در فیلد خود جا نمی‌گیرد و از تسک کنار گذاشته شد.',
    'Bu, alanına uymuyor ve görevin dışında bırakıldı.',
  ],
  'Whoever has started this import does not own the workspace any more.': [
    'کسی که این درون‌ریزی را آغاز کرده دیگر مالک ورکاسپیس نیست.',
    'Bu içe aktarmayı başlatan kişi artık çalışma alanının sahibi değil.',
  ],
  'This row has no name.': ['این ردیف نام ندارد.', 'Bu satırın adı yok.'],
  'The import stopped because something failed here. Please run it again: nothing is imported twice.': [
    'درون‌ریزی به‌دلیل خطایی در اینجا متوقف شد. لطفاً دوباره اجرا کنید: هیچ چیزی دوبار وارد نمی‌شود.',
    'Buradaki bir hata nedeniyle içe aktarma durdu. Lütfen yeniden çalıştırın: hiçbir şey iki kez aktarılmaz.',
  ],
  'This file holds too much for one import. Please split it: up to 200,000 tasks and 5,000 places fit.': [
    'این پرونده برای یک درون‌ریزی بیش از اندازه بزرگ است. لطفاً آن را تقسیم کنید: تا ۲۰۰٬۰۰۰ تسک و ۵٬۰۰۰ مکان جا می‌شود.',
    'Bu dosya tek bir içe aktarma için fazla büyük. Lütfen bölün: en çok 200.000 görev ve 5.000 yer sığar.',
  ],
  'An import is done': ['یک درون‌ریزی انجام شد', 'Bir içe aktarma tamamlandı'],
  'An import has stopped': ['یک درون‌ریزی متوقف شد', 'Bir içe aktarma durdu'],
  'Changes of an import wait for your decision': [
    'تغییرهای یک درون‌ریزی در انتظار تصمیم شماست',
    'Bir içe aktarmanın değişiklikleri kararınızı bekliyor',
  ],
})
