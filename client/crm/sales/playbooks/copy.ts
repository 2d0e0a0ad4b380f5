import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Add participant': ['افزودن مشارکت‌کننده', 'Katılımcı ekle'],
  'Add playbook': ['افزودن راهنما', 'Kılavuz ekle'],
  'Allow reviewed manager exceptions': ['اجازهٔ استثنای بازبینی‌شدهٔ مدیر', 'İncelenmiş yönetici istisnalarına izin ver'],
  'Somebody in this role has to take part.': ['کسی با این نقش باید مشارکت کند.', 'Bu rolde biri katılmalı.'],
  'An open task or future meeting is required.': [
    'کار باز یا جلسه آینده لازم است.',
    'Açık bir görev ya da ileri tarihli bir toplantı gerekli.',
  ],
  'Deals go through the stages of a pipeline': [
    'فرصت‌های فروش از مرحله‌های یک مسیر فروش می‌گذرند',
    'Fırsatlar bir satış hattının aşamalarından geçer',
  ],
  Draft: ['پیش‌نویس', 'Taslak'],
  'Let it pass': ['اجازهٔ عبور', 'Geçsin'],
  'Let it pass as it is?': ['همین‌طور عبور کند؟', 'Eksiklerle geçsin mi?'],
  'Let it pass…': ['اجازهٔ عبور…', 'Geçmesine izin ver…'],
  'Manager exception reason': ['دلیل استثنای مدیر', 'Yönetici istisnasının nedeni'],
  'Missing: {0}': ['کم است: {0}', 'Eksik: {0}'],
  'Move to {0}': ['انتقال به {0}', '{0} aşamasına taşı'],
  'Next action': ['اقدام بعدی', 'Sonraki adım'],
  'No entry requirements are configured for this stage.': [
    'الزامی برای این مرحله تعریف نشده است.',
    'Bu aşama için giriş koşulu tanımlanmadı.',
  ],
  'No playbook is configured for this stage.': [
    'برای این مرحله راهنمایی تعریف نشده است.',
    'Bu aşama için kılavuz tanımlanmadı.',
  ],
  'Only for this deal. The timeline keeps the reason.': [
    'فقط برای همین فرصت. دلیل در تاریخچه می‌ماند.',
    'Yalnızca bu fırsat için. Neden, geçmişte kalır.',
  ],
  'Open configuration': ['باز کردن پیکربندی', 'Yapılandırmayı aç'],
  'Playbook for “{0}”': ['راهنمای «{0}»', '“{0}” kılavuzu'],
  'Playbook name': ['نام راهنما', 'Kılavuz adı'],
  'Properties required to enter': ['ویژگی‌های لازم برای ورود', 'Giriş için gerekli özellikler'],
  'Require an open native task or future meeting.': [
    'یک تسک باز یا جلسهٔ آینده لازم باشد.',
    'Açık bir görev ya da ileri tarihli bir toplantı gerekli olsun.',
  ],
  'Reviewed participant roles': ['نقش‌های بازبینی‌شدهٔ مشارکت‌کنندگان', 'İncelenmiş katılımcı rolleri'],
  'Required property': ['ویژگی لازم', 'Gerekli özellik'],
  'Required property unavailable': ['ویژگی لازم در دسترس نیست', 'Gerekli özellik kullanılamıyor'],
  'Requirements apply when entering this stage through every route. Keep the initial stage suitable for creating a case.':
    [
      'الزام‌ها هنگام ورود به این مرحله از هر راهی اعمال می‌شوند. مرحلهٔ نخست را برای ایجاد پرونده مناسب نگه دارید.',
      'Koşullar, bu aşamaya hangi yoldan girilirse girilsin geçerlidir. İlk aşamayı kayıt oluşturmaya uygun tutun.',
    ],
  'Review and edit': ['بازبینی و ویرایش', 'İncele ve düzenle'],
  'Sales guidance': ['راهنمای فروش', 'Satış rehberi'],
  'Stage entry checklist': ['بررسی ورود به مرحله', 'Aşamaya giriş denetimi'],
  'There is none yet. Add one first.': ['هنوز مسیری نیست. ابتدا یکی بسازید.', 'Henüz yok. Önce bir tane ekleyin.'],
  'What deals have to have before they come into a stage.': [
    'آنچه فرصت‌های فروش پیش از ورود به یک مرحله لازم دارند.',
    'Fırsatların bir aşamaya gelmeden önce sahip olması gerekenler.',
  ],
  'Visible requirements are satisfied.': ['الزام‌های قابل مشاهده تکمیل‌اند.', 'Görünen koşullar tamamlandı.'],
  'You may not fill this in. Ask whoever may.': [
    'شما اجازهٔ پر کردن این را ندارید. از کسی که اجازه دارد بخواهید.',
    'Bunu siz dolduramazsınız. Yetkisi olana sorun.',
  ],
  'You may not fill this in. {0} can.': [
    'شما اجازهٔ پر کردن این را ندارید؛ {0} این اجازه را دارد.',
    'Bunu siz dolduramazsınız; {0} doldurabilir.',
  ],
  '“{0}” is still in “{1}”.': ['«{0}» هنوز در مرحلهٔ «{1}» است.', '“{0}” hâlâ “{1}” aşamasında.'],
})
