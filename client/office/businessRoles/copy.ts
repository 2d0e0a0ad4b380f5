/*
 * Holds the Persian and Turkish texts of the business role screens, keyed by the English text
 * itself. The settings page, the cards and both dialogs get their t from the useText exported here
 * and pass it the English words. A key therefore has to match the string in the component letter
 * for letter: rewording a label means changing both places.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

/**
 * Each entry lists Persian first and Turkish second. A {0} is filled from the arguments of t, and
 * every translation puts it where its grammar wants it: with the role name "Auditor", 'Delete {0}'
 * reads "Auditor rolünü sil" in Turkish, with the name in front. Assign carries a third string in
 * English, which is no translation. The tab title 'Business roles' is written out again in
 * roles.office.ts, so a new wording belongs there as well.
 */
export const { useText } = defineCopy({
  'Business roles': ['نقش‌های سازمانی', 'İş rolleri'],
  'Who holds which post in the company. What people may do is set with their access roles.': [
    'هر سمت شرکت را چه کسی بر عهده دارد. اختیارات افراد با نقش‌های دسترسی تعیین می‌شود.',
    'Şirkette hangi görevi kimin üstlendiği. Yetkiler erişim rolleriyle belirlenir.',
  ],
  'New business role': ['نقش سازمانی جدید', 'Yeni iş rolü'],
  'Edit business role': ['ویرایش نقش سازمانی', 'İş rolünü düzenle'],
  'One for the whole workspace': ['یکی برای کل ورکاسپیس', 'Tüm çalışma alanı için bir tane'],
  'One for each team': ['یکی برای هر تیم', 'Her ekip için bir tane'],
  'Where it applies': ['محدودهٔ نقش', 'Geçerli olduğu yer'],
  Protected: ['محافظت‌شده', 'Korumalı'],
  Default: ['پیش‌فرض', 'Varsayılan'],
  '{0} assigned': ['{0} نفر منصوب', '{0} kişi atandı'],
  'Required by: {0}': ['مورد نیاز: {0}', 'Gerektiren: {0}'],
  Attendance: ['حضور و غیاب', 'Katılım'],
  Organization: ['سازمان', 'Organizasyon'],
  'Nobody holds this role yet.': ['هنوز کسی این نقش را بر عهده ندارد.', 'Bu rol henüz kimsede değil.'],
  'Assign a member': ['انتصاب یک عضو', 'Üye ata'],
  'Replace the head': ['تغییر مدیر', 'Yöneticiyi değiştir'],
  'Manage in Organization': ['مدیریت در بخش سازمان', 'Organizasyonda yönet'],
  'Only the owner of the workspace appoints the head of Systems and Procedures.': [
    'مدیر سیستم‌ها و روش‌ها را فقط مالک ورکاسپیس منصوب می‌کند.',
    'Sistemler ve Prosedürler yöneticisini yalnızca çalışma alanının sahibi atar.',
  ],
  'Only the owner of the workspace can assign this role.': [
    'این نقش را فقط مالک ورکاسپیس می‌تواند واگذار کند.',
    'Bu rolü yalnızca çalışma alanının sahibi atayabilir.',
  ],
  'Delete {0}': ['حذف {0}', '{0} rolünü sil'],
  Member: ['عضو', 'Üye'],
  'Select a team': ['یک تیم را انتخاب کنید', 'Bir ekip seçin'],
  'There are no teams yet.': ['هنوز تیمی نیست.', 'Henüz ekip yok.'],
  Assign: ['انتصاب', 'Ata', 'to a role'],

  'Business role saved': ['نقش سازمانی ذخیره شد', 'İş rolü kaydedildi'],
  'Delete business role': ['حذف نقش سازمانی', 'İş rolünü sil'],
  'It disappears from this list for everybody.': [
    'برای همه از این فهرست حذف می‌شود.',
    'Bu listeden herkes için kaldırılır.',
  ],
  'Business role deleted': ['نقش سازمانی حذف شد', 'İş rolü silindi'],
  'Business role not deleted': ['نقش سازمانی حذف نشد', 'İş rolü silinmedi'],
  'Business role assigned': ['نقش سازمانی واگذار شد', 'İş rolü atandı'],
  'Remove from business role': ['برداشتن از نقش سازمانی', 'İş rolünden çıkar'],
  'Their access to the workspace stays as it is.': [
    'دسترسی این شخص به ورکاسپیس تغییری نمی‌کند.',
    'Çalışma alanına erişimi değişmez.',
  ],
  'Assignment removed': ['انتصاب برداشته شد', 'Atama kaldırıldı'],
  'Assignment not removed': ['انتصاب برداشته نشد', 'Atama kaldırılmadı'],
})
