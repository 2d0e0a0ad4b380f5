import type { Lack } from '#common/automations/catalogue/featureRules.ts'
import { isBlank, isWholeNumber } from '#common/automations/model/lacks.ts'

const MOST_DAYS = 3660

/** What a date counted from another one can lack. */
export const offsetLacks = (sources: readonly string[]): readonly Lack[] => [
  [
    ['Choose the source date.', 'تاریخ مبدأ را انتخاب کنید.', 'Kaynak tarihi seçin.'],
    ({ source }) => !sources.includes(source as string),
  ],
  [
    ['Choose a custom date field.', 'یک فیلد سفارشی تاریخ انتخاب کنید.', 'Özel bir tarih alanı seçin.'],
    ({ source, fieldKey }) => source === 'custom_field' && isBlank(fieldKey),
  ],
  [
    [
      'Enter a whole number of days between -3660 and 3660.',
      'تعداد روزها را به‌صورت عدد صحیح بین ۳۶۶۰- و ۳۶۶۰ وارد کنید.',
      '-3660 ile 3660 arasında tam gün sayısı girin.',
    ],
    ({ days }) => !isWholeNumber(days) || Math.abs(Number(days)) > MOST_DAYS,
  ],
]
