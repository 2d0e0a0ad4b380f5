import type { Title } from '#common/crm/foundation/sections.ts'
import type { StageRequirement } from '#common/crm/sales/playbooks/functions.ts'

/** What can be wrong with a row, in the words of whoever reviews it. */
export const importProblems = {
  NO_ID: ['A source ID is needed', 'شناسه ندارد', 'Kimlik no gerekli'],
  SAME_ID: ['Another row has this ID', 'ردیف دیگری همین شناسه را دارد', 'Başka bir satırda da bu numara var'],
  OTHER_SIZE: ['Several sizes have this ID', 'چند اندازه همین شناسه را دارند', 'Bu numara birden çok boyda var'],
  NO_NAME: ['A name is needed', 'نام ندارد', 'Ad gerekli'],
  NAME_LONG: ['The name is too long', 'نام بیش از حد بلند است', 'Ad çok uzun'],
  KIND: [
    'A customer is PERSON or COMPANY',
    'نوع مشتری باید PERSON یا COMPANY باشد',
    'Müşteri PERSON veya COMPANY olur',
  ],
  PHONE: ['This is no phone number', 'این شماره تلفن نیست', 'Geçerli bir telefon numarası değil'],
  EMAIL: ['This is no email address', 'این نشانی ایمیل نیست', 'Geçerli bir e-posta adresi değil'],
  TIME: ['This is no time in the past', 'این زمان در گذشته نیست', 'Geçmişte bir tarih olmalı'],
  ROLE: ['This relationship is not known', 'این نوع ارتباط را نمی‌شناسیم', 'Bu ilişki türü yok'],
  TEXT: ['A text is missing or too long', 'متنی نیست یا بیش از حد بلند است', 'Bir metin eksik ya da çok uzun'],
  STAGE: ['This stage is not known', 'این مرحله در مسیر فروش نیست', 'Böyle bir aşama yok'],
  STAGES: [
    'Several pipelines have this stage',
    'چند مسیر فروش این مرحله را دارند',
    'Bu aşama birden çok satış sürecinde var',
  ],
  VALUE: ['A value does not fit its column', 'مقداری با ستونش نمی‌خواند', 'Bir değer bu sütuna yazılamaz'],
  BELOW_ZERO: ['No amount can be below zero', 'مبلغ نمی‌تواند منفی باشد', 'Tutar sıfırdan küçük olamaz'],
  ERASED: ['This customer was erased', 'این مشتری پاک شده است', 'Bu müşteri kalıcı olarak silindi'],
  REFUSED: ['It could not be saved', 'ذخیره نشد', 'Kaydedilemedi'],
} as const satisfies Record<string, Title>

export interface ImportProblem {
  code: keyof typeof importProblems
  /** The column, or what was refused. */
  about?: string
  /** Why it was refused. */
  said?: { en: string; fa: string; tr: string }
  /** What its deal lacks for its stage. */
  missing?: Pick<StageRequirement, 'code' | 'name' | 'role'>[]
  /** What else is wrong with the same row. */
  others?: ImportProblem[]
}

/** Nothing tells such a row from others. It can be given an id. */
export const lacksOwnId = ({ problem }: { problem?: ImportProblem | null }) =>
  ['NO_ID', 'SAME_ID', 'OTHER_SIZE'].includes(problem?.code ?? '')
