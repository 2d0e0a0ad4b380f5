import {
  type Classification,
  CLASSIFICATIONS,
  type CopyScope,
  type OfficeSubstitute,
  type ReferralPurpose,
} from '#common/forms/workflow/records.ts'

/** To whom somebody refers a response, and how, as the referral panel edits it. */
export interface ReferralRouting {
  recipients: string[]
  /** An id, or NONE. */
  position: string
  unit: string
  purpose: ReferralPurpose
  can_forward: boolean
  copy_scope: CopyScope
  /** A day, or empty. */
  due: string
}

export const DEFAULT_REFERRAL_ROUTING: ReferralRouting = {
  recipients: [],
  position: 'NONE',
  unit: 'NONE',
  purpose: 'ACTION',
  can_forward: true,
  copy_scope: 'FULL',
  due: '',
}

/** The same as the server takes it. */
export interface ReferralPayload {
  assignee_emails: string[]
  position_ids: string[]
  unit_ids: string[]
  purpose: ReferralPurpose
  can_forward: boolean
  copy_scope: CopyScope
  due_at: string | null
}

/** The office goes by one clock, wherever people are. */
export const officeInstant = (day: string, time: '00:00:00' | '23:59:59') => (day ? `${day}T${time}+03:30` : '')

const chosen = (id: string) => (id === 'NONE' ? [] : [id])

export const toReferralPayload = ({ recipients, position, unit, due, ...as }: ReferralRouting): ReferralPayload => ({
  assignee_emails: recipients,
  position_ids: chosen(position),
  unit_ids: chosen(unit),
  purpose: as.purpose,
  can_forward: as.can_forward,
  copy_scope: as.copy_scope,
  due_at: officeInstant(due, '23:59:59') || null,
})

export const isCleared = (level: Classification, classification: Classification = 'NORMAL') =>
  CLASSIFICATIONS.indexOf(level) >= CLASSIFICATIONS.indexOf(classification)

/** Who receives at this instant what is meant for somebody: their substitute, or that one's, while they are away. */
export function whoActsFor(email: string, substitutes: readonly OfficeSubstitute[], now: Date) {
  const passed = new Set<string>()
  let person = email
  while (!passed.has(person)) {
    passed.add(person)
    const away = substitutes.find(
      each =>
        each.email === person &&
        each.substitute_email &&
        (!each.from || new Date(each.from) <= now) &&
        (!each.to || now <= new Date(each.to)),
    )
    if (!away) return person
    person = away.substitute_email
  }
  // They all stand in for each other, and all are away.
  return email
}
