import type { FormAnswers } from '#common/forms/answers.ts'
import type { FormSchema } from '#common/forms/schema.ts'

/** What makes a response a letter. */
export interface ResponseCorrespondence {
  kind: 'LETTER'
  direction: 'INCOMING' | 'OUTGOING' | 'INTERNAL'
  priority: 'NORMAL' | 'URGENT' | 'IMMEDIATE'
  classification: 'NORMAL' | 'CONFIDENTIAL' | 'SECRET'
  relation: 'NONE' | 'REPLY' | 'FOLLOW_UP' | 'RELATED'
  subject: string
  sender: string
  recipient: string
  document_date: string
  /** The number that its sender has given it. */
  external_reference: string
  /** The number of the letter to which it relates. */
  related_reference: string
  archive_code: string
}

/** An official number of a response. */
export interface RegistrationRef {
  number: string
  issued_registration_id: string
}

declare module '#common/core/records.ts' {
  interface Records {
    Form: {
      name: string
      description?: string | null
      /** How many answers its draft asks for. */
      field_count?: number
      /** The form list in which it lies, and in which tasks are made of its responses. */
      target_list_id: string
      space_id?: string | null
      /** The draft. People fill in the version that was published last. */
      schema_json: FormSchema
      /** The starter with which it has begun. */
      template_type?: string | null
      /** Takes no more answers. */
      is_archived?: boolean

      // The server alone keeps the rest.

      status?: 'DRAFT' | 'PUBLISHED'
      /** Whoever has its link fills it in, without an account. */
      is_public?: boolean
      current_version_id?: string | null
      published_at?: string | null
    }
    /** A form as it was published. It never changes: responses are read by it. */
    FormVersion: { form_id: string; schema_json: FormSchema }
    /** One filled in form. Only the server writes these. */
    FormResponse: {
      form_id: string
      version_id: string
      submitted_data: FormAnswers
      /** The first words of its sender, by which people tell it from others. */
      excerpt?: string
      /** Who has sent it, by e-mail. Nobody knows who fills in a public form. */
      submitted_by?: string | null
      /** What they were called then, by which people look for it. */
      sender_name?: string
      /** Counts how often its content has changed, from 1. */
      content_revision: number
      /** Whoever looks after the form, unless they are not cleared for this letter. */
      manager_email?: string | null
      /** People whom it names, now or before: whoever fills in, signs, reviews or receives something of it. */
      reader_emails?: string[]
      correspondence?: ResponseCorrespondence | null
      registration_refs?: RegistrationRef[]
      /** The task that was made of it. */
      task_id?: string | null
      /** The response that this one corrects, and the one that corrects this: then it never changes again. */
      corrects?: string | null
      corrected_by?: string | null
    }
  }
}
