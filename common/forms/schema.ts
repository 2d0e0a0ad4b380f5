import { directionOf } from '#common/core/text/language.ts'
import { letterDirection } from '#common/core/text/letterDirection.ts'
import type { RegistrationSettings } from '#common/office/registration.ts'

/** All that a form can consist of, in the order in which people choose from it. */
export const FORM_FIELD_TYPES = [
  'REGISTRATION_NUMBER',
  'TITLE',
  'LOGO',
  'TEXT',
  'TEXTAREA',
  'NUMBER',
  'EMAIL',
  'PHONE',
  'URL',
  'DATE',
  'TIME',
  'RANGE',
  'DROPDOWN',
  'MULTISELECT',
  'RADIO',
  'CHECKBOX',
  'CHECKBOX_GROUP',
  'MONEY',
  'FILE',
  'SIGNATURE',
  'RATING',
  'LOCATION',
  'PEOPLE',
  'TASK',
  'SECTION',
] as const
export type FormFieldType = (typeof FORM_FIELD_TYPES)[number]

const among =
  (...types: FormFieldType[]) =>
  (type: string) =>
    (types as string[]).includes(type)

/** Takes no answer. */
export const isLayoutField = among('TITLE', 'LOGO', 'SECTION')
/** Has choices of its own. */
export const hasOptions = among('DROPDOWN', 'MULTISELECT', 'RADIO', 'CHECKBOX_GROUP')

/** Rules can decide by its answer. */
export const canBeAmount = among('NUMBER', 'MONEY')

export const FORM_TIME_ZONES = [
  'Asia/Tehran',
  'UTC',
  'Europe/London',
  'Europe/Berlin',
  'America/New_York',
  'America/Los_Angeles',
  'Asia/Dubai',
  'Asia/Istanbul',
] as const
export const DEFAULT_FORM_TIME_ZONE = 'Asia/Tehran'

export type FieldAlignment = 'left' | 'center' | 'right'

/** One field or heading of a form. Answers are kept under its id. */
export interface FormElement {
  id: string
  type: FormFieldType
  /** The title of the form for a TITLE, the heading for a SECTION. */
  label: string
  required?: boolean
  placeholder?: string
  helpText?: string
  /** Where it stands, and in which direction it is written. */
  alignment?: FieldAlignment
  options?: string[]
  /** How many of the four columns it takes. */
  width?: number

  /** The picture of a LOGO, as an address or as `data:`. Empty once somebody has removed it. */
  logoDataUrl?: string
  logoSource?: 'sample' | 'workspace' | 'upload' | 'custom' | ''
  /** Of a RANGE. */
  rangeMode?: 'date' | 'number' | 'time'
  /** Of a TIME. */
  timezone?: string
  registration?: RegistrationSettings

  /** Filled in by this member after the form was sent, not by whoever sends it. */
  assigneeEmail?: string
  /** Filled in by somebody of the workspace. */
  assigned_internally?: boolean
}

export const CONDITION_OPERATORS = [
  'equals',
  'not_equals',
  'contains',
  'not_contains',
  'is_empty',
  'not_empty',
  'greater_than',
  'less_than',
] as const

/** Shows or hides one element by the answer to another. */
export interface FormConditionalRule {
  targetFieldId: string
  sourceFieldId: string
  operator?: (typeof CONDITION_OPERATORS)[number]
  value?: string
  /** In what an amount is counted. Without one, only the figures are compared. */
  currency?: string
  action?: 'show' | 'hide'
}

/** Whether a condition says with what it compares the answer. */
export const isConditionWhole = ({ operator = 'equals', value = '' }: FormConditionalRule) =>
  !!value.trim() || operator === 'is_empty' || operator === 'not_empty'

export interface FormWorkflow {
  conditionalRules?: FormConditionalRule[]
  /** Who approves each response, one after the other, by e-mail. */
  approvers?: string[]
}

/** What people pay once they have sent the form: this amount, or what they answer in a MONEY `field`. */
export interface FormPayment {
  /** Null while somebody still writes the form. */
  amount?: number | null
  currency?: 'TOMAN' | 'IRR'
  field?: string
}

export interface FormSettings {
  submitButtonText?: string
  allowPublic?: boolean
  requireLogin?: boolean
  allowFileUploads?: boolean
  /** The field whose answer rules compare as the amount. */
  automationAmountField?: string
  workflow?: FormWorkflow
  payment?: FormPayment
}

export interface FormPage {
  id: string
  title: string
  elements: FormElement[]
}

/** What a form consists of. Those that `normalizeFormSchema` has seen have one page. */
export interface FormSchema {
  title: string
  description?: string
  /** In which fields that are added later are named. */
  language?: 'en' | 'fa' | 'tr'
  layout?: { columns?: number; direction?: 'rtl' | 'ltr' }
  pages: FormPage[]
  settings: FormSettings
}

/** Whether people answer with files. */
export const takesFiles = ({ pages, settings }: FormSchema) =>
  settings.allowFileUploads !== false && formSchemaElements({ pages }).some(({ type }) => type === 'FILE')

/** In which direction a form runs, whoever reads it: most say so only by what stands in them. */
export function formDirection({ pages, layout, language }: Pick<FormSchema, 'pages' | 'layout' | 'language'>) {
  if (layout?.direction) return layout.direction
  if (language) return directionOf(language)
  const directions = formSchemaElements({ pages }).flatMap(({ label }) => letterDirection(label) ?? [])
  const turned = directions.filter(direction => direction === 'rtl')
  if (directions.length) return turned.length > directions.length / 2 ? 'rtl' : 'ltr'
}

/** The field whose answer rules compare as the amount, if the form still has it. */
export const amountField = ({ pages, settings }: Pick<FormSchema, 'pages' | 'settings'>) =>
  formSchemaElements({ pages }).find(({ id, type }) => id === settings.automationAmountField && canBeAmount(type))

/** All elements in their order. */
export const formSchemaElements = (schema: Pick<FormSchema, 'pages'> | null | undefined) =>
  schema?.pages.flatMap(({ elements }) => elements) ?? []
