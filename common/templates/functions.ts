import { change } from '#common/core/functions.ts'
import type { Draft, RecordOf } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'

/** From which built-in template something new is filled, and in which language. */
export interface TemplateChoice {
  creation_template_id: string
  setup_language: Language
}

/** Creates a list with the view, the fields and the tasks of a template, or a form list with its form, or nothing at all. */
export const createListFromTemplate =
  change<(input: TemplateChoice & { workspace_id: string; list: Draft<'List'> }) => { list: RecordOf<'List'> }>()

/** Notes that somebody has begun a task of their own with a saved template. */
export const countTemplateUse = change<(input: { template_id: string }) => RecordOf<'TaskTemplate'>>()

/** Makes a task in a list from a template that somebody has saved. */
export const createFromTemplate = change<
  (input: { workspace_id: string; template_id: string; list_id: string }) => {
    task: RecordOf<'Task'>
  }
>()
