import { createText, type Copy } from '#common/core/text/createText.ts'

const problems = {
  'Create a task in an earlier step before using this task action.': [
    'پیش از این اقدام، در مرحله قبلی یک تسک بسازید.',
    'Bu görev eyleminden önce, daha önceki bir adımda görev oluşturun.',
  ],
  'Choose the parent task.': ['تسک والد را انتخاب کنید.', 'Üst görevi seçin.'],
  'Choose the destination list.': ['لیست مقصد را انتخاب کنید.', 'Hedef listeyi seçin.'],
  'Choose a task template.': ['قالب تسک را انتخاب کنید.', 'Görev şablonu seçin.'],
  'Enter the task title.': ['عنوان تسک را وارد کنید.', 'Görev başlığını girin.'],
  'Choose the person for this action.': ['فرد مورد نظر برای این اقدام را انتخاب کنید.', 'Bu eylem için kişiyi seçin.'],
  'Choose at least one recipient.': ['حداقل یک گیرنده انتخاب کنید.', 'En az bir alıcı seçin.'],
  'Choose the destination space.': ['فضای مقصد را انتخاب کنید.', 'Hedef alanı seçin.'],
  'Choose a chat or channel.': ['گفتگو یا کانال را انتخاب کنید.', 'Sohbet veya kanal seçin.'],
  'Choose a form and its recipient.': ['فرم و دریافت‌کننده را انتخاب کنید.', 'Formu ve alıcısını seçin.'],
  'Enter the subtask title.': ['عنوان زیرتسک را وارد کنید.', 'Alt görev başlığını girin.'],
  'Enter at least one subtask title.': ['حداقل یک عنوان زیرتسک وارد کنید.', 'En az bir alt görev başlığı girin.'],
  'Add an action to at least one branch.': ['برای حداقل یک مسیر، اقدامی اضافه کنید.', 'En az bir yola eylem ekleyin.'],
  'Describe the AI condition.': ['شرط هوش مصنوعی را شرح دهید.', 'Yapay zekâ koşulunu açıklayın.'],
  'Choose how to apply the template.': ['شیوهٔ به‌کار بردن قالب را انتخاب کنید.', 'Şablonun nasıl uygulanacağını seçin.'],
  'Confirm that matching tasks will move to Trash.': [
    'تأیید کنید که تسک‌های منطبق به سطل زباله منتقل شوند.',
    'Eşleşen görevlerin Çöp Kutusu’na taşınacağını onaylayın.',
  ],
  'Enter 1–1440 minutes.': ['از ۱ تا ۱۴۴۰ دقیقه وارد کنید.', '1–1440 dakika girin.'],
  'Choose the field to copy.': ['فیلدی را برای کپی انتخاب کنید.', 'Kopyalanacak alanı seçin.'],
  'Choose a supported task target.': ['یکی از تسک‌های هدف موجود را انتخاب کنید.', 'Desteklenen bir hedef görev seçin.'],
  'Choose the target task.': ['تسک هدف را انتخاب کنید.', 'Hedef görevi seçin.'],
  'Choose a supported task creation source.': [
    'یکی از راه‌های موجود ساخت تسک را انتخاب کنید.',
    'Desteklenen bir görev oluşturma kaynağı seçin.',
  ],
  'Choose the source date.': ['تاریخ مبدأ را انتخاب کنید.', 'Kaynak tarihi seçin.'],
  'Choose a custom date field.': ['یک فیلد سفارشی تاریخ انتخاب کنید.', 'Özel bir tarih alanı seçin.'],
  'Enter a whole number of days between -3660 and 3660.': [
    'تعداد روزها را به‌صورت عدد صحیح بین ۳۶۶۰- و ۳۶۶۰ وارد کنید.',
    '-3660 ile 3660 arasında tam gün sayısı girin.',
  ],
  'Choose the date to update.': ['تاریخی را که تغییر می‌کند انتخاب کنید.', 'Güncellenecek tarihi seçin.'],
  'Choose the custom date to update.': [
    'تاریخ سفارشی‌ای را که باید تغییر کند انتخاب کنید.',
    'Güncellenecek özel tarihi seçin.',
  ],
  'Choose the task to link.': ['تسکی را که پیوند می‌خورد انتخاب کنید.', 'Bağlanacak görevi seçin.'],
  'Choose a relationship type.': ['نوع رابطه را انتخاب کنید.', 'İlişki türünü seçin.'],
  'Choose how to update assignees.': ['شیوهٔ تغییر مسئولان را انتخاب کنید.', 'Atananların nasıl güncelleneceğini seçin.'],
  'Choose the people source.': ['منبع افراد را انتخاب کنید.', 'Kişilerin kaynağını seçin.'],
  'Choose at least one workspace member.': [
    'حداقل یک عضو ورکاسپیس انتخاب کنید.',
    'En az bir çalışma alanı üyesi seçin.',
  ],
  'Choose a people field.': ['یک فیلد افراد انتخاب کنید.', 'Bir kişi alanı seçin.'],
  'Enter a nonnegative estimate in minutes.': [
    'برآورد را به دقیقه و بدون عدد منفی وارد کنید.',
    'Tahmini dakika olarak, negatif olmadan girin.',
  ],
  'Choose a task type.': ['نوع تسک را انتخاب کنید.', 'Görev türünü seçin.'],
  'Choose a valid calendar date.': ['تاریخ معتبری از تقویم انتخاب کنید.', 'Takvimde geçerli bir tarih seçin.'],
} as const satisfies Copy

/** What a step can lack. */
export type Problem = keyof typeof problems

/** All that the checks say, for whoever hands it on in the words of its reader. */
export const checkTexts = {
  ...problems,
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
