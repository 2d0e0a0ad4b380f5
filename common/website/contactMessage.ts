export const contactStatuses = ['received', 'in_progress', 'resolved'] as const
export type ContactStatus = (typeof contactStatuses)[number]

/** What a visitor writes in the contact form of the website. */
export interface ContactForm {
  name: string
  company: string
  email: string
  message: string
  team_size: string
}

export interface ContactMessage extends ContactForm {
  id: string
  /** An instant. */
  received_at: string
  status: ContactStatus
  admin_note: string
  /** Somebody makes a lead or a ticket of it: see the console's "Sales inquiries". */
  isPassedOn: boolean
}
