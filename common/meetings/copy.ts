import { createText } from '#common/core/text/createText.ts'

/** What both sides say of meetings. */
export const textIn = createText({
  'Does not repeat': ['تکرار نمی‌شود', 'Tekrarlanmaz'],
  Daily: ['روزانه', 'Günlük'],
  'Weekly on {0}': ['هفتگی در {0}', 'Her hafta {0} günü'],
  'Monthly on the {0} {1}': ['ماهانه در {0} {1}', 'Her ayın {0} {1} günü'],
  'Annually on {0}': ['سالانه در {0}', 'Her yıl {0}'],
  'Every weekday (Monday to Friday)': ['هر روز کاری (دوشنبه تا جمعه)', 'Hafta içi her gün (Pazartesi - Cuma)'],
  'Custom…': ['سفارشی…', 'Özel…'],
  Repeats: ['تکرارشونده', 'Tekrarlanır'],

  '{0} minutes before': ['{0} دقیقه قبل', '{0} dakika önce'],
  '1 hour before': ['۱ ساعت قبل', '1 saat önce'],
  '1 day before': ['۱ روز قبل', '1 gün önce'],
})
