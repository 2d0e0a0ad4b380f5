import type { PlanProblem } from '#common/automations/process/copy.ts'
import { parseProcessAmount } from '#common/automations/process/parseProcessAmount.ts'
import {
  fieldId,
  PROCESS_AMOUNT,
  PROCESS_TITLE,
  type ProcessField,
  type ProcessForm,
  type ProcessPlan,
  type ProcessStep,
  STEP_CONDITIONS,
  STEP_KINDS,
} from '#common/automations/process/processPlan.ts'
import { languages } from '#common/core/text/language.ts'
import { FORM_FIELD_TYPES, hasOptions, isLayoutField } from '#common/forms/schema.ts'

const LONGEST_TEXT = 220
const LONGEST_DESCRIPTION = 6000
const MOST_FIELDS = 26
const MOST_STEPS = 12
const MOST_QUESTIONS = 8
const MOST_OPTIONS = 100

/** Plans also come from models and from the tab's own storage: none of their types is certain. */
type Untrusted<Known> = { [Name in keyof Known]?: unknown } | null | undefined

const isText = (value: unknown): value is string =>
  typeof value === 'string' && !!value.trim() && value.length <= LONGEST_TEXT
const isMissingOr = (value: unknown, test: (value: unknown) => boolean) =>
  value === undefined || value === null || test(value)
const isListUpTo = (value: unknown, most: number): value is unknown[] => Array.isArray(value) && value.length <= most
const isOneOf = (choices: readonly string[], value: unknown) => choices.includes(value as string)

function isField(field: Untrusted<ProcessField>, id: unknown) {
  if (!field || !isOneOf(FORM_FIELD_TYPES, field.type) || !isText(field.label)) return false
  const { type, required, width } = field
  return (
    isMissingOr(required, value => typeof value === 'boolean') &&
    isMissingOr(width, value => isOneOf(['1', '2', '3', '4'], String(value))) &&
    typeof id === 'string' &&
    /^[\w-]{1,100}$/.test(id) &&
    (id !== PROCESS_TITLE || type === 'TITLE') &&
    (id !== PROCESS_AMOUNT || type === 'NUMBER')
  )
}

function hasChoices({ type, options }: Pick<ProcessField, 'type' | 'options'>) {
  if (!hasOptions(type)) return true
  return (
    isListUpTo(options, MOST_OPTIONS) &&
    options.length > 0 &&
    options.every(isText) &&
    new Set(options).size === options.length
  )
}

/** The first thing that is wrong with a form of a process. */
export function validateProcessFormFields(fields: unknown, form: Untrusted<ProcessForm> = {}): PlanProblem | undefined {
  const known = isListUpTo(fields, MOST_FIELDS) ? (fields as ProcessField[]) : []
  if (!known.some(field => field && !isLayoutField(field.type)))
    return 'Include at least one response field in each form'
  const { formTitle, formDescription, submitButtonText } = form ?? {}
  const isDescribed =
    isMissingOr(formTitle, isText) &&
    isMissingOr(formDescription, value => typeof value === 'string' && value.length <= LONGEST_DESCRIPTION) &&
    isMissingOr(submitButtonText, value => typeof value === 'string' && value.length <= LONGEST_TEXT)
  if (!isDescribed) return 'Check the form title and description'
  const ids = known.map((field, at) => field && fieldId(field, at))
  if (new Set(ids).size < ids.length || !known.every((field, at) => isField(field, ids[at])))
    return 'Check the field labels, types and widths'
  return known.every(hasChoices) ? undefined : 'Add distinct choices to each selection field'
}

function isPlan(plan: Untrusted<ProcessPlan>): plan is ProcessPlan {
  if (!plan || !isText(plan.title) || !isMissingOr(plan.language, value => isOneOf(languages, value))) return false
  const { fields, steps, questions } = plan
  return (
    isListUpTo(fields, MOST_FIELDS) &&
    fields.length > 0 &&
    isListUpTo(steps, MOST_STEPS) &&
    steps.length > 0 &&
    isListUpTo(questions, MOST_QUESTIONS) &&
    questions.every(isText)
  )
}

/** An address whose host has a point in it. */
const isAddress = (value: unknown) => isText(value) && /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(value)

function stepProblem(
  step: Untrusted<ProcessStep>,
  plan: ProcessPlan,
  isPublished: boolean,
  hasTaskBefore: boolean,
): PlanProblem | undefined {
  const { kind, label, condition, threshold, email, listId } = step ?? {}
  if (!isText(label) || !isOneOf(STEP_KINDS, kind) || !isOneOf(STEP_CONDITIONS, condition))
    return 'Choose a supported process step'
  if (condition !== 'always') {
    if (isPublished && hasTaskBefore) return 'Amount decisions must come before task creation'
    const isOpen = threshold === null || threshold === undefined
    if (!isText(plan.amountLabel) || (!isOpen && parseProcessAmount(threshold) === null))
      return 'Choose a numeric decision field and threshold'
    if (isPublished && isOpen) return 'Enter each decision threshold'
  }
  if (!isPublished) return
  if (kind !== 'task' && !isAddress(email)) return 'Choose a person for every approval and form request'
  if (kind === 'task' && !isText(listId)) return 'Choose a list for every task'
}

/** The first thing that is wrong with a plan. While somebody designs it, people, lists and amounts may still be missing. */
export function validateProcessPlan(plan: Untrusted<ProcessPlan>, isPublished = false): PlanProblem | undefined {
  if (!isPlan(plan)) return 'Invalid process description or size'
  const forms: Untrusted<ProcessStep>[] = plan.steps.filter(step => step?.kind === 'form')
  for (const form of [plan, ...forms]) {
    const problem = validateProcessFormFields(form?.fields, form)
    if (problem) return problem
  }
  let hasTask = false
  for (const step of plan.steps) {
    const problem = stepProblem(step, plan, isPublished, hasTask)
    if (problem) return problem
    hasTask ||= step.kind === 'task'
  }
  if (isPublished && plan.questions.length) return 'Resolve the open questions before publishing'
}
