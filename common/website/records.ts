import type { ContactForm, ContactStatus } from '#common/website/contactMessage.ts'
import type { SiteContent } from '#common/website/siteContent.ts'

declare module '#common/core/records.ts' {
  interface Records {
    /** The public website, of which there is one. */
    Website: {
      content: SiteContent
      /** Who has saved it last, by e-mail. */
      saved_by: string
    }
    ContactMessage: ContactForm & {
      status: ContactStatus
      admin_note: string
      /** The workspace and the account that make a lead or a ticket of it. */
      assigned_in?: string | null
      assigned_to?: string | null
      /** What it has become there. */
      crm_record_id?: string | null
    }
  }
}
