import { fieldTypeLabel } from '#client/forms/builder/formFieldPalette.ts'
import { type Language, pickLanguageText } from '#common/core/text/language.ts'
import { formatNumber } from '#common/core/text/numbers.ts'
import { createFormElement, defaultFieldWidth, SAMPLE_FORM_LOGO } from '#common/forms/formElements.ts'
import {
  type FormConditionalRule,
  type FormElement,
  type FormFieldType,
  type FormPayment,
  type FormSchema,
  type FormWorkflow,
  formSchemaElements,
  hasOptions,
} from '#common/forms/schema.ts'

// What the builder does to a form. Each answers a new schema, or the same one where there is nothing to do.

type Elements = readonly FormElement[]

function withElements(schema: FormSchema, change: (elements: Elements) => Elements): FormSchema {
  const elements = formSchemaElements(schema)
  const next = change(elements)
  if (next === elements) return schema
  return { ...schema, pages: [{ ...schema.pages[0]!, elements: [...next] }] }
}

export const optionName = (number: number, language: Language) =>
  `${pickLanguageText(language, 'Option', 'گزینه', 'Seçenek')} ${formatNumber(number, language)}`

/** An option is called something else: what depends on it goes on to do so. */
export function renameOption(schema: FormSchema, fieldId: string, from: string, to: string) {
  const options = formSchemaElements(schema).find(({ id }) => id === fieldId)?.options ?? []
  const rules = schema.settings.workflow?.conditionalRules ?? []
  const isOfIt = (rule: FormConditionalRule) => rule.sourceFieldId === fieldId && rule.value === from
  if (!to.trim() || options.includes(from) || !rules.some(isOfIt)) return schema
  return changeWorkflow(schema, {
    conditionalRules: rules.map(rule => (isOfIt(rule) ? { ...rule, value: to } : rule)),
  })
}

/** A field of this kind, as it begins in a form that speaks this language. */
export function newField(type: FormFieldType, language: Language, workspaceLogo = ''): FormElement {
  return {
    ...createFormElement(type, fieldTypeLabel(type, language)),
    alignment: language === 'fa' ? 'right' : 'left',
    width: defaultFieldWidth(type),
    ...(hasOptions(type) && { options: [1, 2].map(number => optionName(number, language)) }),
    ...(type === 'LOGO' && logoOf(workspaceLogo)),
  }
}

const logoOf = (workspaceLogo: string): Partial<FormElement> =>
  workspaceLogo
    ? { logoDataUrl: workspaceLogo, logoSource: 'workspace' }
    : { logoDataUrl: SAMPLE_FORM_LOGO, logoSource: 'sample' }

export const addField = (schema: FormSchema, field: FormElement, at = Infinity) =>
  withElements(schema, elements => elements.toSpliced(Math.max(0, at), 0, field))

export const changeField = (schema: FormSchema, id: string, change: Partial<FormElement>) =>
  withElements(schema, elements => elements.map(each => (each.id === id ? { ...each, ...change } : each)))

/** The form is called as its titles say. */
export const changeTitle = (schema: FormSchema, title: string): FormSchema => ({
  ...withElements(schema, elements => elements.map(each => (each.type === 'TITLE' ? { ...each, label: title } : each))),
  title,
})

/** A form has one logo. Somebody who adds another gets that one back, with a picture. */
export function reviveLogo(schema: FormSchema, logo: FormElement, workspaceLogo: string) {
  return logo.logoDataUrl ? schema : changeField(schema, logo.id, logoOf(workspaceLogo))
}

/** The field by whose answer rules decide. A form has one. */
export const nameAmount = (schema: FormSchema, automationAmountField: string | undefined): FormSchema => ({
  ...schema,
  settings: { ...schema.settings, automationAmountField },
})

export const askToPay = (schema: FormSchema, payment: FormPayment | undefined): FormSchema => ({
  ...schema,
  settings: { ...schema.settings, payment },
})

/** What depended on a field goes with it. */
export function removeField(schema: FormSchema, id: string) {
  const rules = schema.settings.workflow?.conditionalRules
  const isAmount = schema.settings.automationAmountField === id
  const others = withElements(schema, elements => elements.filter(each => each.id !== id))
  const unpaid = schema.settings.payment?.field === id ? askToPay(others, undefined) : others
  const next = isAmount ? nameAmount(unpaid, undefined) : unpaid
  if (!rules) return next
  return changeWorkflow(next, {
    conditionalRules: rules.filter(({ targetFieldId, sourceFieldId }) => ![targetFieldId, sourceFieldId].includes(id)),
  })
}

/** Puts a field back that somebody has removed, and leaves what was done since. */
export function restoreField(schema: FormSchema, before: FormSchema, id: string) {
  const at = formSchemaElements(before).findIndex(each => each.id === id)
  const rules = before.settings.workflow?.conditionalRules ?? []
  const own = rules.filter(({ targetFieldId, sourceFieldId }) => [targetFieldId, sourceFieldId].includes(id))
  const added = addField(schema, formSchemaElements(before)[at]!, at)
  const wasAmount = before.settings.automationAmountField === id && !schema.settings.automationAmountField
  const named = wasAmount ? nameAmount(added, id) : added
  const { payment } = before.settings
  const next = payment?.field === id && !schema.settings.payment ? askToPay(named, payment) : named
  if (!own.length) return next
  return changeWorkflow(next, { conditionalRules: [...(next.settings.workflow?.conditionalRules ?? []), ...own] })
}

export function duplicateField(schema: FormSchema, id: string) {
  const elements = formSchemaElements(schema)
  const at = elements.findIndex(each => each.id === id)
  const field = elements[at]!
  const copy = { ...structuredClone(field), id: createFormElement(field.type, '').id }
  return { schema: addField(schema, copy, at + 1), copy }
}

/** `target`: the field before or after which it is put, or none for the end. */
export const moveField = (schema: FormSchema, id: string, target?: string, place: 'before' | 'after' = 'before') =>
  withElements(schema, elements => {
    const from = elements.findIndex(each => each.id === id)
    const others = elements.filter(each => each.id !== id)
    const at = target === undefined ? others.length : others.findIndex(each => each.id === target)
    const to = target !== undefined && place === 'after' ? at + 1 : at
    return from < 0 || at < 0 || to === from ? elements : others.toSpliced(to, 0, elements[from]!)
  })

/** By one place: -1 towards the beginning. */
export function stepField(schema: FormSchema, id: string, step: -1 | 1) {
  const elements = formSchemaElements(schema)
  const neighbour = elements[elements.findIndex(each => each.id === id) + step]
  return neighbour ? moveField(schema, id, neighbour.id, step < 0 ? 'before' : 'after') : schema
}

export const changeWorkflow = (schema: FormSchema, change: FormWorkflow): FormSchema => ({
  ...schema,
  settings: { ...schema.settings, workflow: { ...schema.settings.workflow, ...change } },
})
