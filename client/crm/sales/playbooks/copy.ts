import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Add participant': ['افزودن شخص', 'Kişi ekle'],
  'Add playbook': ['افزودن راهنما', 'Kılavuz ekle'],
  'Allow reviewed manager exceptions': [
    'مدیر بتواند با نوشتن دلیل اجازهٔ عبور بدهد',
    'Yönetici eksiklere rağmen geçirebilsin',
  ],
  'Somebody in this role has to take part.': ['باید کسی با این نقش در پرونده باشد.', 'Bu rolde bir kişi gerekli.'],
  'An open task or future meeting is required.': [
    'کار باز یا جلسه آینده لازم است.',
    'Açık bir görev ya da planlanmış bir toplantı gerekli.',
  ],
  'Deals go through the stages of a pipeline': [
    'فرصت‌های فروش از مرحله‌های یک مسیر فروش می‌گذرند',
    'Fırsatlar bir satış sürecinin aşamalarından geçer',
  ],
  Draft: ['پیش‌نویس', 'Taslak'],
  'Let it pass': ['اجازهٔ عبور', 'Geçir'],
  'Let it pass as it is?': ['همین‌طور عبور کند؟', 'Eksiklere rağmen geçsin mi?'],
  'Let it pass…': ['اجازهٔ عبور…', 'Eksiklere rağmen geçir…'],
  'Manager exception reason': ['دلیل استثنای مدیر', 'Neden geçiriyorsunuz?'],
  'Missing: {0}': ['کم است: {0}', 'Eksik: {0}'],
  'Move to {0}': ['انتقال به {0}', '{0} aşamasına taşı'],
  'Next action': ['کار بعدی', 'Sonraki adım'],
  'No entry requirements are configured for this stage.': [
    'الزامی برای این مرحله تعریف نشده است.',
    'Bu aşama için koşul yok.',
  ],
  'No playbook is configured for this stage.': [
    'برای این مرحله راهنمایی تعریف نشده است.',
    'Bu aşama için kılavuz yok.',
  ],
  'Only for this deal. The timeline keeps the reason.': [
    'فقط برای همین فرصت. دلیل در تاریخچه می‌ماند.',
    'Yalnızca bu fırsat için. Yazdığınız neden geçmişte görünür.',
  ],
  'Open configuration': ['باز کردن تنظیمات', 'Ayarları aç'],
  'Playbook for “{0}”': ['راهنمای «{0}»', '“{0}” kılavuzu'],
  'Playbook name': ['نام راهنما', 'Kılavuz adı'],
  'Properties required to enter': ['ویژگی‌هایی که باید پر باشند', 'Doldurulması gereken alanlar'],
  'Require an open native task or future meeting.': [
    'باید یک تسک باز یا جلسه‌ای در پیش داشته باشد.',
    'Açık bir görev ya da planlanmış bir toplantı olmalı.',
  ],
  'Reviewed participant roles': ['چه کسانی باید در پرونده باشند', 'Bulunması gereken kişiler'],
  'Required property': ['ویژگی ضروری', 'Gerekli alan'],
  'Required property unavailable': ['ویژگی لازم در دسترس نیست', 'Gerekli alan artık yok'],
  'Requirements apply when entering this stage through every route. Keep the initial stage suitable for creating a case.':
    [
      'این شرط‌ها هنگام ورود به این مرحله بررسی می‌شوند. برای مرحلهٔ نخست شرط سختی نگذارید تا بتوان فرصت تازه ساخت.',
      'Bir fırsat bu aşamaya ancak koşullar tamamsa geçer. İlk aşamada koşul koymayın, yoksa yeni fırsat eklenemez.',
    ],
  'Review and edit': ['ویرایش', 'Düzenle'],
  'Sales guidance': ['راهنمای فروش', 'Bu aşamada ne yapmalı'],
  'Stage entry checklist': ['بررسی ورود به مرحله', 'Bu aşamaya geçmek için'],
  'There is none yet. Add one first.': ['هنوز مسیری نیست. ابتدا یکی بسازید.', 'Henüz yok. Önce bir tane ekleyin.'],
  'What deals have to have before they come into a stage.': [
    'فرصت فروش پیش از ورود به هر مرحله باید چه داشته باشد.',
    'Fırsatların bir aşamaya geçmesi için nelerin hazır olması gerektiği.',
  ],
  'Visible requirements are satisfied.': ['الزام‌های قابل مشاهده تکمیل‌اند.', 'Her şey tamam.'],
  'You may not fill this in. Ask whoever may.': [
    'شما اجازهٔ پر کردن این را ندارید. از کسی که اجازه دارد بخواهید.',
    'Bunu siz dolduramazsınız. Doldurabilen birine sorun.',
  ],
  'You may not fill this in. {0} can.': [
    'شما اجازهٔ پر کردن این را ندارید؛ {0} این اجازه را دارد.',
    'Bunu siz dolduramazsınız; {0} doldurabilir.',
  ],
  '“{0}” is still in “{1}”.': ['«{0}» هنوز در مرحلهٔ «{1}» است.', '“{0}” hâlâ “{1}” aşamasında.'],
})
