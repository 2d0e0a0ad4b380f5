import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  'Conflict Center': ['مرکز حل تعارض', 'Çakışma Merkezi'],
  'Where the same thing was changed in two ways at once, or an imported file differs, both versions wait here for a decision.':
    [
      'وقتی یک چیز هم‌زمان به دو شکل تغییر کرده است یا فایلی درون‌ریزی‌شده فرق دارد، هر دو نسخه اینجا در انتظار تصمیم می‌ماند.',
      'Aynı şey aynı anda iki farklı şekilde değiştirildiğinde ya da içe aktarılan bir dosya farklı olduğunda iki sürüm de burada karar bekler.',
    ],
  'Both versions preserved': ['هر دو نسخه حفظ شدند', 'Her iki sürüm de korundu'],
  Compare: ['مقایسه', 'Karşılaştır'],
  'This task was changed in two ways at once. Both versions wait for a decision.': [
    'این تسک هم‌زمان به دو شکل تغییر کرده است. هر دو نسخه در انتظار تصمیم است.',
    'Bu görev aynı anda iki farklı şekilde değiştirildi. İki sürüm de karar bekliyor.',
  ],
  'An imported file says something else of this task. Both versions wait for a decision.': [
    'فایلی درون‌ریزی‌شده چیز دیگری دربارهٔ این تسک می‌گوید. هر دو نسخه در انتظار تصمیم است.',
    'İçe aktarılan bir dosya bu görev için başka bir şey söylüyor. İki sürüm de karar bekliyor.',
  ],
  'An imported file wants to delete this task.': [
    'فایلی درون‌ریزی‌شده می‌خواهد این تسک را حذف کند.',
    'İçe aktarılan bir dosya bu görevi silmek istiyor.',
  ],
  'This comes from an imported file.': ['این از فایلی درون‌ریزی‌شده می‌آید.', 'Bu, içe aktarılan bir dosyadan geliyor.'],
  'Line {0}': ['سطر {0}', 'Satır {0}'],
  'Keep the task': ['نگه داشتن تسک', 'Görevi koru'],
  'Delete task': ['حذف تسک', 'Görevi sil'],
  'Task deleted': ['تسک حذف شد', 'Görev silindi'],
  'These are the differences of one import.': [
    'این‌ها تفاوت‌های یک درون‌ریزی است.',
    'Bunlar tek bir içe aktarmanın farklarıdır.',
  ],
  'Show all conflicts': ['نمایش همهٔ تعارض‌ها', 'Tüm çakışmaları göster'],
  Conflicts: ['تعارض‌ها', 'Çakışmalar'],
  'Back to all conflicts': ['بازگشت به همهٔ تعارض‌ها', 'Tüm çakışmalara dön'],
  Show: ['نمایش', 'Göster'],
  'To decide': ['در انتظار تصمیم', 'Karar bekleyen'],
  Decided: ['تصمیم‌گرفته', 'Karar verilen'],
  'Nothing to decide': ['چیزی برای تصمیم‌گیری نیست', 'Karar verilecek bir şey yok'],
  'All changes have found their place.': ['همهٔ تغییرها سر جای خود هستند.', 'Tüm değişiklikler yerini buldu.'],
  'Could not load conflicts': ['تعارض‌ها بارگذاری نشد', 'Çakışmalar yüklenemedi'],
  'Choose a conflict to compare both versions.': [
    'برای مقایسهٔ دو نسخه، یک تعارض را انتخاب کنید.',
    'İki sürümü karşılaştırmak için bir çakışma seçin.',
  ],
  '{0}, {1}': ['{0}، {1}', '{0}, {1}'],

  Current: ['کنونی', 'Güncel'],
  Incoming: ['واردشده', 'Gelen'],
  Changed: ['تغییرکرده', 'Değişti'],
  'Choose current': ['انتخاب نسخهٔ کنونی', 'Geçerliyi seç'],
  'Choose incoming': ['انتخاب نسخهٔ واردشده', 'Geleni seç'],
  'Not present in this version': ['در این نسخه نیست', 'Bu sürümde yok'],
  Empty: ['خالی', 'Boş'],
  'Deleted, or not visible to you': ['حذف شده یا برای شما نمایان نیست', 'Silinmiş ya da size görünmüyor'],
  'Keep current': ['نگه داشتن نسخهٔ کنونی', 'Geçerliyi koru'],
  'Use incoming': ['استفاده از نسخهٔ واردشده', 'Geleni kullan'],
  'Save choices': ['ذخیرهٔ انتخاب‌ها', 'Seçimleri kaydet'],
  'Resolution saved. Both reviewed versions remain in the history.': [
    'تصمیم ذخیره شد. هر دو نسخهٔ بررسی‌شده در تاریخچه می‌ماند.',
    'Kararınız kaydedildi. İki sürüm de geçmişte kalır.',
  ],
  'The resolution was not saved.': ['تصمیم ذخیره نشد.', 'Karar kaydedilmedi.'],
  'The same for 1 other task that this import wants to change': [
    'همین برای ۱ تسک دیگر که این درون‌ریزی می‌خواهد تغییر دهد',
    'Bu içe aktarmanın değiştirmek istediği diğer 1 görev için de aynısı',
  ],
  'The same for {0} other tasks that this import wants to change': [
    'همین برای {0} تسک دیگر که این درون‌ریزی می‌خواهد تغییر دهد',
    'Bu içe aktarmanın değiştirmek istediği diğer {0} görev için de aynısı',
  ],
  'The same for 1 other task that this import wants to delete': [
    'همین برای ۱ تسک دیگر که این درون‌ریزی می‌خواهد حذف کند',
    'Bu içe aktarmanın silmek istediği diğer 1 görev için de aynısı',
  ],
  'The same for {0} other tasks that this import wants to delete': [
    'همین برای {0} تسک دیگر که این درون‌ریزی می‌خواهد حذف کند',
    'Bu içe aktarmanın silmek istediği diğer {0} görev için de aynısı',
  ],
  'Decide on {0} tasks at once?': ['دربارهٔ {0} تسک یک‌جا تصمیم می‌گیرید؟', '{0} göreve birden karar verilsin mi?'],
  'Decide on all': ['تصمیم برای همه', 'Hepsine karar ver'],
  'Delete {0} tasks?': ['{0} تسک حذف شود؟', '{0} görev silinsin mi?'],
  'Delete {0} tasks': ['حذف {0} تسک', '{0} görevi sil'],
  'All of these tasks stay as they are here.': [
    'همهٔ این تسک‌ها همان‌طور که اینجا هستند می‌مانند.',
    'Bu görevlerin hepsi burada olduğu gibi kalır.',
  ],
  'All of these tasks become what the file says. What stands there now remains in the history.': [
    'همهٔ این تسک‌ها مطابق فایل می‌شوند. آنچه اکنون در آن‌ها هست در تاریخچه می‌ماند.',
    'Bu görevlerin hepsi dosyadaki gibi olur. Şu anki içerik geçmişte kalır.',
  ],
  'In all of these tasks, what you have chosen here becomes what the file says, and the rest stays.': [
    'در همهٔ این تسک‌ها آنچه اینجا انتخاب کرده‌اید مطابق فایل می‌شود و بقیه می‌ماند.',
    'Bu görevlerin hepsinde burada seçtikleriniz dosyadaki gibi olur, gerisi kalır.',
  ],
  'They can be restored from Deleted items.': [
    'می‌توان آن‌ها را از موارد حذف‌شده بازگرداند.',
    'Silinen öğelerden geri yüklenebilirler.',
  ],
  'Decided already: {0}. The others still wait.': [
    'تا اینجا تصمیم گرفته شد: {0}. بقیه هنوز در انتظارند.',
    'Karar verilen: {0}. Diğerleri hâlâ bekliyor.',
  ],
  '{0} could not be decided so, and still wait.': [
    '{0} مورد را نشد این‌گونه تصمیم گرفت و هنوز در انتظار است.',
    '{0} öğeye böyle karar verilemedi, hâlâ bekliyor.',
  ],
  'Only people who may change the task can decide.': [
    'فقط کسانی که می‌توانند تسک را تغییر دهند تصمیم می‌گیرند.',
    'Yalnızca görevi değiştirebilen kişiler karar verebilir.',
  ],
  '{0} has decided.': ['{0} تصمیم گرفته است.', '{0} karar verdi.'],

  // Fields of a task
  'Task type': ['نوع تسک', 'Görev türü'],
  Followers: ['دنبال‌کنندگان', 'Takipçiler'],
  Attachments: ['پیوست‌ها', 'Ekler'],
  Checklists: ['چک‌لیست‌ها', 'Kontrol listeleri'],
  'Custom fields': ['فیلدهای سفارشی', 'Ek alanlar'],
  'Action items': ['اقدام‌ها', 'Yapılacaklar'],
  'Time estimate': ['زمان تخمینی', 'Tahmini süre'],
  'Tracked time': ['زمان ثبت‌شده', 'Takip edilen süre'],
  'Story points': ['امتیاز داستان', 'Hikâye puanı'],
  'Start in the calendar': ['شروع در تقویم', 'Takvimdeki başlangıç'],
  'End in the calendar': ['پایان در تقویم', 'Takvimdeki bitiş'],
  'Estimated time (ms)': ['زمان برآوردشده (میلی‌ثانیه)', 'Tahmini süre (ms)'],
  'Tracked time (ms)': ['زمان ثبت‌شده (میلی‌ثانیه)', 'İzlenen süre (ms)'],
  Location: ['مکان', 'Konum'],
  'Parent task': ['تسک والد', 'Üst görev'],
  Sprint: ['اسپرینت', 'Sprint'],
  Relationships: ['ارتباط‌ها', 'İlişkiler'],
})
