import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Already installed; edits are retained': ['قبلاً نصب شده؛ ویرایش‌ها حفظ می‌شوند', 'Zaten kurulu; düzenlemeler korunur'],
  'Checking…': ['در حال بررسی…', 'Denetleniyor…'],
  'Choose the components you need, preview the changes, then install. Forms are drafts; follow-ups and external sending are not activated.':
    [
      'بخش‌های لازم را انتخاب کنید، تغییرات را ببینید و سپس نصب کنید. فرم‌ها پیش‌نویس‌اند و پیگیری‌ها و ارسال بیرونی فعال نمی‌شوند.',
      'Gereken bileşenleri seçin, değişiklikleri önizleyin, sonra kurun. Formlar taslaktır; takipler ve dış gönderim etkinleştirilmez.',
    ],
  Form: ['فرم', 'Form'],
  'I reviewed the selected changes.': ['تغییرات انتخاب‌شده را بررسی کردم.', 'Seçilen değişiklikleri inceledim.'],
  Incompatible: ['ناسازگار', 'Uyumsuz'],
  'Incompatible; omit this component or fix the existing configuration.': [
    'ناسازگار است؛ این بخش را کنار بگذارید یا پیکربندی موجود را اصلاح کنید.',
    'Uyumsuz; bu bileşeni çıkarın ya da var olan yapılandırmayı düzeltin.',
  ],
  Industry: ['صنعت', 'Sektör'],
  'Industry starter configurations': ['پیکربندی‌های آمادهٔ صنعت', 'Sektör başlangıç yapılandırmaları'],
  'Install selected components': ['نصب بخش‌های انتخاب‌شده', 'Seçilen bileşenleri kur'],
  'Installation preview': ['پیش‌نمایش نصب', 'Kurulum önizlemesi'],
  'Will be added': ['افزوده می‌شود', 'Eklenir'],
  'Already there, and stays as it is': ['از پیش هست و همان‌طور می‌ماند', 'Zaten var ve olduğu gibi kalır'],
  'Not installed': ['نصب نشده', 'Kurulu değil'],
  'Preview changes': ['پیش‌نمایش تغییرات', 'Değişiklikleri önizle'],
  Properties: ['ویژگی‌ها', 'Özellikler'],
  'Proposed changes': ['تغییرات پیشنهادی', 'Önerilen değişiklikler'],
  'Sales pipeline': ['مسیر فروش', 'Satış hattı'],
  'Selected components': ['بخش‌های انتخاب‌شده', 'Seçilen bileşenler'],
  'Support queue': ['صف پشتیبانی', 'Destek kuyruğu'],
  Workflow: ['گردش کار', 'İş akışı'],
  '“{0}” is installed. Change all of it as you like.': [
    '«{0}» نصب شد. همهٔ آن را به دلخواه تغییر دهید.',
    '“{0}” kuruldu. Hepsini dilediğiniz gibi değiştirin.',
  ],
})
