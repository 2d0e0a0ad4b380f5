import type { CustomFieldType } from '#client/ui/fields/customFieldTypes.ts'

/** The types that people can fill in by now, in the order in which they are offered. */
export const USABLE_FIELD_TYPES = [
  'text',
  'textarea',
  'number',
  'date',
  'dropdown',
  'labels',
  'checkbox',
  'people',
  'money',
  'files',
  'website',
  'email',
  'phone',
  'location',
  'rating',
  'progress_manual',
  'progress_auto',
  'formula',
  'tshirt_size',
  'voting',
  'tasks',
  'signature',
  'registration_number',
  'button',
] as const satisfies readonly CustomFieldType[]

/** Types that go by another name, and work like the first. */
const twins: Record<string, string> = {
  custom_text: 'text',
  custom_dropdown: 'dropdown',
  categorize: 'dropdown',
  relationship: 'tasks',
  sentiment: 'dropdown',
  summary: 'textarea',
  action_items: 'textarea',
  progress_updates: 'textarea',
  translation: 'textarea',
}

/** What people choose among for a new field. */
export const OFFERED_FIELD_TYPES: readonly CustomFieldType[] = [
  ...USABLE_FIELD_TYPES,
  'sentiment',
  'summary',
  'action_items',
  'progress_updates',
  'translation',
]

/** How a field is shown and filled in, or nothing for a type that people only read. */
export const fieldKindOf = (type: string) => USABLE_FIELD_TYPES.find(known => known === (twins[type] ?? type))

export type FieldKind = (typeof USABLE_FIELD_TYPES)[number]

/** Fields whose value follows from others. */
export const COMPUTED_KINDS = new Set<FieldKind | undefined>(['progress_auto', 'formula'])

/** Fields that nobody fills in before the task is there. */
export const LATER_KINDS = new Set<FieldKind | undefined>([undefined, ...COMPUTED_KINDS, 'voting', 'button'])

/** Fields that nobody can be asked to fill in: the server does. */
export const GIVEN_KINDS = new Set<FieldKind | undefined>([...LATER_KINDS, 'registration_number'])

/** Fields that hold whatever people write. */
export const TYPED_KINDS = new Set<FieldKind>(['text', 'textarea', 'website', 'email', 'phone', 'location'])

export const TSHIRT_SIZES = ['XS', 'S', 'M', 'L', 'XL', 'XXL']
