import { type Language, pickLanguageText } from '#common/core/text/language.ts'
import { formStarters } from '#common/forms/starters.ts'
import { BUILTIN_STATUS_TEMPLATES } from '#common/tasks/statusTemplates.ts'
import type { StatusRecord } from '#common/tasks/statusVocabulary.ts'
import {
  type OnboardingTemplate,
  onboardingTemplates,
  type TemplateView,
} from '#common/templates/onboardingTemplates.ts'
import type { TaskTemplateBody } from '#common/templates/records.ts'

/** What people can begin from a template. */
export const TEMPLATE_KINDS = ['workspace', 'space', 'list', 'task', 'form', 'event'] as const
export type TemplateKind = (typeof TEMPLATE_KINDS)[number]

export interface TemplateField {
  key: string
  type: 'text' | 'date'
  label: string
}

/** What a task holds in the fields of a template. */
export interface TemplateExample {
  text: string
  priority: 'normal' | 'high'
  /** On which day it begins, counted from the day on which it is made. */
  offset: number
}

/** A template as people choose it, in one language. */
export interface TemplateItem {
  /** Different among the templates of a kind. */
  id: string
  kind: TemplateKind
  name: string
  /** The kind of work, for a list or a task. */
  group?: string
  description?: string
  fields: TemplateField[]
  /** Of a space, and of the space in a workspace. */
  lists: ListTemplate[]
  /** The titles of all its tasks. */
  tasks: string[]
  /** Of a built-in task. */
  example?: TemplateExample
  /** Other words by which people look for it. */
  aliases?: string[]
  /** Those that a space gets. A list goes by those of the space into which it comes. */
  statuses?: readonly StatusRecord[]
  icon?: string | null
  color?: string

  /** Of a task that somebody has saved: its record, which a built-in template does not have. */
  savedId?: string
  category?: string
  data?: TaskTemplateBody
}

/** Of a list, with one description and one example for each task. */
export interface ListTemplate extends TemplateItem {
  kind: 'list'
  group: string
  view: TemplateView
  taskDescriptions: string[]
  examples: TemplateExample[]
  summary: string
}

/** The built-in templates of one kind. */
export function catalogueItems(kind: TemplateKind, language: Language): TemplateItem[] {
  return kind === 'form' ? formItems(language) : onboardingTemplates.flatMap(work => itemsOf(work, kind, language))
}

/** What a new form can begin with, but for the empty one. */
function formItems(language: Language): TemplateItem[] {
  const { custom: _, ...starters } = formStarters
  return Object.entries(starters).map(([id, { title, fields }]) => ({
    id,
    kind: 'form',
    name: pickLanguageText(language, ...title),
    aliases: fields.map(([, label]) => pickLanguageText(language, ...label)),
    fields: [],
    lists: [],
    tasks: [],
  }))
}

function itemsOf(work: OnboardingTemplate, kind: TemplateKind, language: Language): TemplateItem[] {
  const lists = work.lists.map((_, at) => listTemplate(work, at, language))
  if (kind === 'list') return lists
  const { id, icon, color } = work
  const name = pickLanguageText(language, ...work.label)
  const fields = fieldsOf(work, language)
  if (kind === 'task')
    return work.lists[0].tasks.map(([title, about], at) => ({
      id: `${id}-${at}`,
      kind,
      group: name,
      name: pickLanguageText(language, ...title),
      description: about && pickLanguageText(language, ...about),
      fields,
      example: lists[0]!.examples[at],
      tasks: [],
      lists: [],
    }))
  if (kind === 'event') {
    if (!work.event) return []
    const points = work.lists[0].tasks.flatMap(([, about]) =>
      about ? `• ${pickLanguageText(language, ...about)}` : [],
    )
    const title = pickLanguageText(language, ...work.event)
    return [{ id, kind, group: name, name: title, description: points.join('\n'), fields: [], lists: [], tasks: [] }]
  }
  const tasks = lists.flatMap(list => list.tasks)
  const statuses = BUILTIN_STATUS_TEMPLATES.find(template => template.id === work.statuses)!.statuses
  return [{ id, kind, name, icon, color, fields, lists, tasks, statuses }]
}

const fieldsOf = ({ fields }: OnboardingTemplate, language: Language): TemplateField[] =>
  fields.map(field => ({ ...field, label: pickLanguageText(language, ...field.label) }))

/** When each task of a list begins, and which ones are urgent. */
const pace = [
  { offset: 0, priority: 'normal' },
  { offset: 3, priority: 'high' },
  { offset: 6, priority: 'normal' },
  { offset: 9, priority: 'high' },
  { offset: 12, priority: 'normal' },
  { offset: 15, priority: 'normal' },
] as const

function listTemplate(work: OnboardingTemplate, at: number, language: Language): ListTemplate {
  const say = (text: OnboardingTemplate['label']) => pickLanguageText(language, ...text)
  const { name: label, tasks, view = work.view, aliases } = work.lists[at]!
  const name = say(label)
  const examples = work.examples.map(say)
  return {
    id: at ? `${work.id}-${at}` : work.id,
    kind: 'list',
    group: say(work.label),
    name,
    view,
    aliases,
    fields: fieldsOf(work, language),
    lists: [],
    tasks: [...tasks.map(([title]) => say(title)), ...work.steps.map(say)],
    taskDescriptions: [
      ...tasks.map(([, about]) => say(about ?? outcome)),
      ...work.steps.map(step => aboutStep[language](name, say(step))),
    ],
    // The lists of a space do not all begin on the same day.
    examples: pace.map(({ offset, priority }, task) => ({
      text: examples[task % 2]!,
      priority,
      offset: task < 2 ? offset + at : offset,
    })),
    summary: summaries[language](name),
  }
}

const outcome = [
  'Record the outcome and the next step for the team.',
  'نتیجه و گام بعدی تیم را ثبت کنید.',
  'Sonucu ve ekip için sonraki adımı kaydedin.',
] as const

const aboutStep: Record<Language, (list: string, step: string) => string> = {
  en: (list, step) =>
    `For ${list}, ${step.toLowerCase()}. Record the evidence, review the result with your team and capture the next action.`,
  fa: list => `این گام را برای «${list}» به پایان برسانید و شواهد، نتیجه و اقدام بعدی را ثبت کنید.`,
  tr: list => `“${list}” için bu adımı tamamlayın; kanıtı, sonucu ve sonraki adımı kaydedin.`,
}

const summaries: Record<Language, (list: string) => string> = {
  en: list =>
    `Organize ${list.toLowerCase()} from planning to review with ready-to-use tasks, priorities, dates and custom fields.`,
  fa: list => `«${list}» را با تسک‌ها، اولویت‌ها، تاریخ‌ها و فیلدهای سفارشی آماده، از برنامه‌ریزی تا بازبینی سامان دهید.`,
  tr: list =>
    `“${list}” listesini planlamadan değerlendirmeye kadar hazır görevler, öncelikler, tarihler ve ek alanlarla düzenleyin.`,
}
