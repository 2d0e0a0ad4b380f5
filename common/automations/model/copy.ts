import { createText, type Copy } from '#common/core/text/createText.ts'

/** All that the checks say, for whoever hands it on in the words of its reader. */
export const checkTexts = {
  'Create a task in an earlier step before using this task action.': [
    'پیش از این اقدام، در مرحله قبلی یک تسک بسازید.',
    'Bu görev eyleminden önce, daha önceki bir adımda görev oluşturun.',
  ],
  'A task can only wait for one that an earlier step makes.': [
    'تسک فقط می‌تواند منتظر تسکی باشد که مرحله‌ای پیش از آن می‌سازد.',
    'Bir görev yalnızca daha önceki bir adımın oluşturduğu görevi bekleyebilir.',
  ],
  'Give the step a name.': ['برای این مرحله نامی بنویسید.', 'Adıma bir ad verin.'],
  'A code begins with a Latin letter, as REVIEW_ORDER does, and has up to 40 letters, digits, dots or hyphens.': [
    'کد با حرف لاتین شروع می‌شود، مانند REVIEW_ORDER، و تا ۴۰ حرف، رقم، نقطه یا خط تیره دارد.',
    'Kod, REVIEW_ORDER gibi Latin harfle başlar ve en çok 40 harf, rakam, nokta veya tire içerir.',
  ],
  'Two steps have the code {0}.': ['دو مرحله کد {0} را دارند.', 'İki adımın kodu {0}.'],
  'Choose the parent task.': ['تسک والد را انتخاب کنید.', 'Üst görevi seçin.'],
  'Choose a supported task target.': ['یکی از تسک‌های هدف موجود را انتخاب کنید.', 'Desteklenen bir hedef görev seçin.'],
  'Choose the target task.': ['تسک هدف را انتخاب کنید.', 'Hedef görevi seçin.'],
  'Choose what sets it off.': ['انتخاب کنید با چه رویدادی شروع شود.', 'Neyin başlatacağını seçin.'],
  'Choose where it listens.': ['محل آن را انتخاب کنید.', 'Nerede geçerli olduğunu seçin.'],
  'Choose a different condition for this trigger: {0}': [
    'برای این رویداد شرط دیگری انتخاب کنید: {0}',
    'Bu tetikleyici için başka bir koşul seçin: {0}',
  ],
  'Choose a comparison for {0}.': ['برای {0} شیوهٔ مقایسه را انتخاب کنید.', '{0} için bir karşılaştırma seçin.'],
  'Choose two numeric fields and a calculation.': [
    'دو فیلد عددی و یک محاسبه انتخاب کنید.',
    'İki sayı alanı ve bir hesaplama seçin.',
  ],
  'Choose a status to measure.': ['وضعیتی را که زمانش سنجیده می‌شود انتخاب کنید.', 'Süresi ölçülecek durumu seçin.'],
  'Choose the field to compare.': ['فیلدی را برای مقایسه انتخاب کنید.', 'Karşılaştırılacak alanı seçin.'],
  'Choose a custom field for this condition.': [
    'برای این شرط یک فیلد سفارشی انتخاب کنید.',
    'Bu koşul için özel bir alan seçin.',
  ],
  'Enter the end of the range for {0}.': ['پایان بازهٔ {0} را وارد کنید.', '{0} aralığının sonunu girin.'],
  'Enter a value for {0}.': ['برای {0} مقداری وارد کنید.', '{0} için bir değer girin.'],
} as const satisfies Copy

export const textIn = createText(checkTexts)
