import type { DocumentPriority, DocumentStatus } from '#common/documents/records.ts'

interface Choice<Value> {
  value: Value
  label: string
  labelFa: string
  labelTr: string
}

export const DOCUMENT_STATUSES: readonly Choice<DocumentStatus>[] = [
  { value: 'none', label: 'Not set', labelFa: 'تعیین نشده', labelTr: 'Ayarlanmadı' },
  { value: 'draft', label: 'Draft', labelFa: 'پیش‌نویس', labelTr: 'Taslak' },
  { value: 'in_review', label: 'In review', labelFa: 'در حال بررسی', labelTr: 'İncelemede' },
  { value: 'approved', label: 'Approved', labelFa: 'تأییدشده', labelTr: 'Onaylandı' },
  { value: 'archived', label: 'Archived', labelFa: 'بایگانی‌شده', labelTr: 'Arşivlendi' },
]

export const DOCUMENT_PRIORITIES: readonly Choice<DocumentPriority>[] = [
  { value: 'none', label: 'Not set', labelFa: 'تعیین نشده', labelTr: 'Ayarlanmadı' },
  { value: 'low', label: 'Low', labelFa: 'کم', labelTr: 'Düşük' },
  { value: 'normal', label: 'Normal', labelFa: 'عادی', labelTr: 'Normal' },
  { value: 'high', label: 'High', labelFa: 'زیاد', labelTr: 'Yüksek' },
  { value: 'urgent', label: 'Urgent', labelFa: 'فوری', labelTr: 'Acil' },
]

/** The kinds of fields that a library can add. */
export const DOCUMENT_FIELD_TYPES = [
  'text',
  'textarea',
  'number',
  'date',
  'dropdown',
  'labels',
  'checkbox',
  'money',
  'website',
  'email',
  'phone',
  'rating',
  'progress_manual',
] as const

/** Archived ones count too. */
export const MOST_FIELDS = 50
export const MOST_TAGS = 20
export const LONGEST_TAG = 60
