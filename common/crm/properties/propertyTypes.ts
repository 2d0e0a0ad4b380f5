import type { Decimal } from '#common/core/decimals.ts'
import type { FieldType } from '#common/crm/records/fields.ts'

/** How much, with a currency of its own. Rials can be written as tomans. */
export interface PropertyMoney {
  amount: Decimal
  currency: string
  unit: 'RIAL' | 'TOMAN' | 'MAJOR'
}

export interface PropertyPlace {
  latitude: number
  longitude: number
}

/** Something else in the workspace. People have their address for an id. */
export interface PropertyReference {
  type: ReferenceKind
  id: string
}

/** A picture among the files of a task. */
export interface ProductImage {
  task_id: string
  /** Of the file in the task. */
  id: string
  file_url: string
  file_name: string
  file_type: string
  size: number
  sha256: string
}
export const IMAGE_TYPES = ['image/png', 'image/jpeg', 'image/webp']
export const MOST_IMAGE_BYTES = 7 * 2 ** 20

/** What each type can name, the usual one first. */
export const PROPERTY_REFERENCE_KINDS = {
  relationship: ['CUSTOMER', 'RECORD', 'CUSTOM_OBJECT'],
  tasks: ['Task'],
  people: ['USER'],
  files: ['Doc', 'Clip'],
} as const
export type ReferenceKind = (typeof PROPERTY_REFERENCE_KINDS)[keyof typeof PROPERTY_REFERENCE_KINDS][number]

interface PropertyType {
  /** How it is asked for, checked and shown. */
  field: FieldType
  /** People choose among texts that the property lists. */
  hasOptions?: true
  /** Something can be suggested for it. */
  hasDefault?: true
  /** Formulas count with it. */
  isNumber?: true
  /** The least and the most that it can hold. */
  range?: readonly [least: number, most: number]
  /** So many letters. */
  most?: number
}

const type = (field: FieldType, rules: Omit<PropertyType, 'field'> = {}): PropertyType => ({ field, ...rules })
const given = { hasDefault: true } as const

/** All that a property can hold, in the order in which it is offered. Editors, checks, formulas and conditions go by this. */
const types = {
  text: type('text', given),
  textarea: type('textarea', { ...given, most: 4000 }),
  number: type('number', { ...given, isNumber: true }),
  date: type('day', given),
  dropdown: type('choice', { ...given, hasOptions: true }),
  labels: type('choices', { ...given, hasOptions: true }),
  checkbox: type('flag', given),
  money: type('price', given),
  formula: type('formula', { isNumber: true }),
  email: type('email', given),
  phone: type('phone', given),
  website: type('website', given),
  location: type('place', given),
  rating: type('number', { ...given, isNumber: true, range: [0, 5] }),
  progress_manual: type('number', { ...given, isNumber: true, range: [0, 100] }),
  tshirt_size: type('choice', { ...given, hasOptions: true }),
  people: type('reference'),
  relationship: type('reference'),
  tasks: type('reference'),
  files: type('reference'),
}
export type PropertyTypeKey = keyof typeof types
export const PROPERTY_TYPES: Readonly<Record<PropertyTypeKey, PropertyType>> = types
export const PROPERTY_TYPE_KEYS = Object.keys(types) as [PropertyTypeKey, ...PropertyTypeKey[]]

const words: readonly FieldType[] = ['text', 'textarea', 'email', 'phone', 'website', 'choice']
/** Whether what was saved for the one type can be read as the other. */
export function isReadAs(one: PropertyTypeKey, other: PropertyTypeKey) {
  const [from, to] = [PROPERTY_TYPES[one].field, PROPERTY_TYPES[other].field]
  return from === to ? one === other || from !== 'reference' : words.includes(from) && words.includes(to)
}

/** What an editor begins with that suggests a value of this type. */
export const emptyPropertyValue = (type: PropertyTypeKey) => (type === 'checkbox' ? false : type === 'labels' ? [] : '')
