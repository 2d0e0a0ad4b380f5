import type { Language } from '#common/core/text/language.ts'
import type { VersionedDefinition, VersionOf } from '#common/crm/configuration/definitions.ts'

export const MESSAGE_PURPOSES = ['SERVICE', 'MARKETING'] as const
export type MessageTemplatePurpose = (typeof MESSAGE_PURPOSES)[number]

/** What colleagues write again and again. */
export interface MessageTemplateContent {
  purpose: MessageTemplatePurpose
  /** A language as people write it, such as "fa" or "en-GB". */
  locale: string
  /** With variables, such as "{{customer.name}}". */
  body: string
}

/** The same for emails, which also have a subject. */
export interface EmailTemplateContent extends MessageTemplateContent {
  subject: string
}

declare module '#common/core/records.ts' {
  interface Records {
    CrmEmailTemplate: VersionedDefinition & { current: EmailTemplateContent | null }
    CrmEmailTemplateVersion: VersionOf<EmailTemplateContent>
    CrmMessageTemplate: VersionedDefinition & { current: MessageTemplateContent | null }
    CrmMessageTemplateVersion: VersionOf<MessageTemplateContent>
  }
}

export type TemplateKind = 'CrmMessageTemplate' | 'CrmEmailTemplate'

/** An example from which somebody can begin a template. */
export interface TemplateExample {
  key: string
  purpose: MessageTemplatePurpose
  name: Record<Language, string>
  body: Record<Language, string>
}
