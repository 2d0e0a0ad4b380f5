import type { Language } from '#common/core/text/language.ts'
import type { SupportCategoryDefinition } from '#common/support/categories.ts'

/** A text with which staff begin their answers. */
export interface SupportReplyTemplate {
  id: string
  name: string
  /** Empty: for cases of every category. */
  category: string
  body: string
  language: Language
}

export const mostReplyTemplates = 50
export const mostTemplateName = 96
/** Of a template, and of whatever people write in a case. */
export const mostMessage = 12_000

/** Each setting has a revision: a change that is based on an older one is refused. */
export interface SupportCategorySettings {
  items: SupportCategoryDefinition[]
  revision: string
}
export interface SupportReplyTemplateSettings {
  items: SupportReplyTemplate[]
  revision: string
  /** The only ones for which somebody writes templates who does not open all cases. */
  categories?: string[]
  definitions: SupportCategoryDefinition[]
}
